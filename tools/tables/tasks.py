"""Growth missions and daily affairs."""
from curves import LEVELS, RES, TIER_AT, TIERS, hour, nice, stage
from opponents import fights
from rows import read, say, slots

TRAINING = 21010
TRAINED_TIERS = TIERS[:4]       # sixteen kinds of soldiers have a mission
POINTS = [(fight, id) for fight, id, _, point in fights() if point["Point"] in (2, 4, 9)]


def fields(n): return min(5, 1 + n // 2), n, n                          # so many fields of level n
def grown(n): return n, None, n
def grown_next(n): return n + 1, None, n + 1
def production(n): return nice(hour(2 * n + 2) / 2), None, 2 * n + 2    # per hour


STEPS = {   # of step n: Param, Param2 and the castle level that it belongs to
    10100: lambda n: (POINTS[n - 1][1], None, stage(POINTS[n - 1][0])),
    10110: lambda n: (1, None, 8),
    10200: lambda n: (5 * n, None, 2 * n),
    10300: grown_next,
    10400: lambda n: (n + 1, None, n + 2),
    20100: grown_next,
    20200: grown,
    20300: fields,
    20400: fields,
    20500: fields,
    20600: fields,
    20700: grown,
    20800: grown,
    20900: grown,
    30100: production,
    30200: production,
    30300: production,
}


def growth():
    """The server offers the kinds in this order, each from the castle level that opens it."""
    for order, (mission, kind, opens, icon, steps) in enumerate(kinds(), 1):
        folder, _, stem = icon.rpartition("/")
        for n in range(1, mission["Steps"] + 1):
            param, param2, castle = steps(n)
            amount = nice(hour(castle))
            items = [("Resource", RES[(n + order + shift) % len(RES)], amount) for shift in (0, 2)]
            if kind == 20100:
                items += [("Gem", None, 10), ("Exp", None, 30 * castle)]
            yield {
                "Id": 10 * kind + n,
                "GroupID": mission["GroupID"],
                "Type": kind,
                "Order": order,
                "Opens": opens,
                "Param": param,
                "Param2": param2,
                **slots(items, 6),
                "IconDir": f"{folder}/",
                "Icon": stem.replace("{1}", str(param)),
                "Name": say(f"Mission_name_{mission['Type']}", mission),
                "MissionDesc": say(f"Mission_text_{mission['Type']}", mission, "Text"),
            }


def kinds():
    for mission in read("missions"):
        if mission["Type"] != TRAINING:
            yield mission, mission["Type"], mission["Opens"], mission["Icon"], STEPS[mission["Type"]]
            continue
        soldiers = {soldier["Id"]: soldier["Icon"] for soldier in read("soldiers")}
        for i, (tier, arm) in enumerate((tier, arm) for tier in TRAINED_TIERS for arm in range(1, 5)):
            id, opens = 10000 * arm + tier, TIER_AT[tier] + arm - 1
            yield (mission, TRAINING + 10 * i, opens, f"tubiao_bingzhong0/{soldiers[id]}",
                   lambda n, id=id, opens=opens: (id, (20, 200, 1000)[n - 1], opens))


def daily():
    """Every affair in six sizes, for five castle levels each. The game shows the second item as the extra reward, and
    names four items at most."""
    for band, first in enumerate(LEVELS[::5], 1):
        castle = first + 2
        for affair in read("affairs"):
            kind, stars = affair["Kind"], affair["AffairsLevel"]
            yield {
                "Id": 100 * band + kind,
                "CastleLevel": first,
                "Num": affair["Num"],
                "AffairsLevel": stars,
                "Price": 5 * stars,
                **slots([("Resource", RES[kind % len(RES)], nice(hour(castle))), ("Prop", 40001, stars),
                         ("Gem", None, 3), ("Exp", None, 15 * castle)], 6),
                "MissionPicture": affair["MissionPicture"],
                "MissionName": say(f"DailyAffair_name_{kind}", affair),
                "MissionDescribe": say(f"DailyAffair_text_{kind}", affair, "Text"),
            }
