"""The curves that every number of the game follows: change one, and the whole game moves."""
import math

RES = ("food", "wood", "stone", "iron", "gold")     # in the order of the resource numbers 1 to 5
LEVELS = range(1, 31)                               # of every building


# Rounding

def whole(x):
    return math.floor(x + 0.5)


def nice(x):
    """Two significant digits, for every price and amount."""
    if x < 10:
        return max(1, round(x))
    unit = 10 ** (len(str(int(x))) - 2)
    return round(x / unit) * unit


def tidy(seconds):
    """A length of time that reads well, never below 3 seconds."""
    for limit, step in ((60, 1), (600, 10), (7200, 60), (86400, 600)):
        if seconds < limit:
            return max(3, round(seconds / step) * step)
    return round(seconds / 3600) * 3600


# The yardsticks

def price(n): return 250 * n + 1.8 * n ** 5         # castle level n, of each resource it takes
def span(n): return n ** 4.5 / 4                    # castle level n, in seconds
def output(n): return 400 * n + 20 * n * n          # one field of level n, in an hour
def hour(c): return 3000 + 12 * c ** 3              # an hour of one resource for a city with castle level c
def force(c): return 1500 + 60 * c ** 3.1           # a good army at castle level c
def champions(c): return force(c) * (1 + 4 / (1 + (20.3 / c) ** 11))       # the best army then
def stage(fight): return 1 + fight ** (2 / 3)       # the castle level that suits campaign fight 0, 1, 2 ...
def castle_of(lord): return 2.1 * lord ** (2 / 3)   # the castle level that goes with a lord level


# Buildings

BUILDINGS = {   # opens at castle level, share of span, share of price, paid in
    "Castle":   (1, 1.0, 1.0, ("food", "wood", "stone")),
    "Barrack":  (1, 0.6, 0.5, ("wood", "stone", "iron")),
    "MFactory": (2, 0.5, 0.5, ("wood", "stone", "iron")),
    "Academy":  (3, 0.6, 0.5, ("food", "iron", "gold")),
    "Depot":    (3, 0.35, 0.3, ("food", "stone", "iron")),
    "Forge":    (5, 0.5, 0.4, ("stone", "iron", "gold")),
    "Barrack2": (8, 0.6, 0.5, ("food", "wood", "iron")),
    "Depot2":   (10, 0.35, 0.3, ("food", "stone", "iron")),
    "Farm":     (1, 0.2, None, ("wood", "stone", "iron")),
    "Sawmill":  (1, 0.2, None, ("food", "stone", "iron")),
    "Quarry":   (1, 0.2, None, ("food", "wood", "iron")),
    "Mine":     (1, 0.2, None, ("food", "wood", "stone")),
}
FIELDS = {"food": "Farm", "wood": "Sawmill", "stone": "Quarry", "iron": "Mine"}
YIELDS = {"Farm": 1.25, "Sawmill": 1, "Quarry": 1, "Mine": 1, "Castle": 1, "MFactory": 2.5}     # shares of output


def cost(building, n):
    _, _, share, paid_in = BUILDINGS[building]
    each = price(n) * share if share else 100 * n + 20 * n ** 2.5
    if building == "Castle" and n % 2:
        paid_in = ("wood", "stone", "iron")
    return {res: nice(each) for res in paid_in}


def seconds(building, n):
    return tidy(BUILDINGS[building][1] * span(n))


def storage(building, n):
    """Castle and depots have room for each resource, a field and the mint for their own."""
    if n == 0:
        return 0
    if building in YIELDS and building != "Castle":
        return nice(4 * YIELDS[building] * output(n))
    return nice(12000 + 0.6 * price(n + 1)) if building == "Castle" else nice(0.4 * price(n + 1))


def plots(c): return min(30, 3 + 3 * math.ceil(c / 3))      # for sawmills, quarries and mines
def farms(c): return min(5, 2 + c // 5)


# Research, of each of three resources

def study_cost(n): return nice(0.3 * price(1.5 * n + 1))
def study_time(n): return tidy(0.8 * span(1.5 * n + 1))


# Soldiers by tier, before the factors of their arm

TIERS = range(1, 7)
TIER_AT = (0, 1, 5, 9, 14, 19, 25)                          # the barracks level that brings the archers of a tier


def tier_of(barracks): return max(t for t in TIERS if barracks >= TIER_AT[t])
def soldier_cost(t): return nice(15 * 2.1 ** (t - 1))       # of each resource of its arm
def soldier_life(t): return 100 * 1.5 ** (t - 1)
def soldier_attack(t): return 20 * 1.5 ** (t - 1)
def soldier_force(t): return 45 * 1.5 ** (t - 1)            # root of life x attack
def soldier_load(t): return 10 * 1.4 ** (t - 1)
def soldier_time(t): return 3 * 2 ** (t - 1)


# Lord and generals

def slot(lord): return 20 + 10 * lord                       # soldiers in one of the six slots of an army
def lord_need(lord): return 60 * lord + 12 * lord * lord    # experience from this level to the next
def general_need(n): return 10 * n * n


POINTS = {"C": 80, "B": 100, "A": 120, "S": 160}            # of the four attributes together, by quality


def attribute(points, level=1):
    """An attribute's value: its share of the points, and a twentieth of that for every further level."""
    base = whole(points)
    return base + (level - 1) * growth(base)


def growth(base): return max(1, whole(base / 20))
