"""The opponents who aren't players themselves, and the places where they fight."""
import math

from curves import POINTS, RES, attribute, champions, force, hour, nice, soldier_force, stage, tier_of, whole
from rows import read, say, slots

RESOURCE_LEVELS = range(5, 71, 5)
FLOORS = range(1, 101)
ARMS = 4
# More soldiers for the main arms that do badly against most lords, who bring machines.
HANDICAP = {1: 1.06, 2: 1.02, 3: 0.96, 4: 0.97}


def army(c, strength, row, general="General"):
    """The army of a force that suits castle level c: its general and six equal stacks, half of them of one arm.

    The main arm changes from row to row. The columns of the general begin with "General" or "Boss".
    """
    quality = "CBAS"[sum(c >= step for step in (8, 14, 20))]
    level = max(1, whole(2 * c))
    each = attribute(POINTS[quality] / 4, level)
    boss = general == "Boss"
    tier, main = tier_of(c), main_arm(row)
    arms = [main] * 3 + [arm for arm in range(1, ARMS + 1) if arm != main]
    number = max(1, whole(strength / (len(arms) * soldier_force(tier) * (1 + 4 * each / 1000))))
    return {
        "BossQuality" if boss else "Quality": quality,
        "BossLevel" if boss else "Generallevel": level,
        **{f"{general}{name}": each for name in ("Str", "Agi", "Int", "Dura")},
        **{f"MonsterType{i}": 10000 * arm + tier for i, arm in enumerate(arms)},
        **{f"MonsterNum{i}": number for i in range(len(arms))},
    }


def main_arm(row):
    return (row + 1) % ARMS + 1


def challenge(c, row):
    """A force that is not easier or harder to beat than its neighbours because the main arm of the row is another."""
    return champions(c) * HANDICAP[main_arm(row)]


def foe(row):
    """The text key of the name, and the picture, of a row's opponent: they take turns."""
    foes = read("foes")
    number = row % len(foes)
    return say(f"Foe_name_{number + 1}", foes[number]), foes[number]["Icon"]


# The campaign

def fights():
    """Fight number, its id, its chapter and its point."""
    for chapter in read("chapters"):
        for point in read("points"):
            fight = len(read("points")) * (chapter["Id"] - 1100) + point["Point"]
            yield fight, 100 * chapter["Id"] + point["Point"], chapter, point


def fight_name(id, chapter, point):
    """A fight is named after its place, a boss by name."""
    boss = {2: "Boss", 3: "GreatBoss"}.get(point["PonitStyle"])
    if boss:
        return say(f"FightPoint_name_{id}", chapter, boss)
    return say(f"FightPoint_name_{id}", {"Name_en": f"{chapter['Region_en']} {point['Name_en']}",
                                         "Name_zh": chapter["Region_zh"] + point["Name_zh"]})


def fight_points():
    for fight, id, chapter, point in fights():
        c, energy = stage(fight), point["NeedEnergy"]
        # The middle place stays empty: only there the general's experience shows.
        rewards = [("Resource", RES[fight % len(RES)], nice(hour(c) * energy / 12)), (None, None, None),
                   {1: (None, None, None), 2: ("Prop", 40001, 2), 3: ("Prop", 50001, 1)}[point["PonitStyle"]]]
        yield {
            "Id": id,
            "ChapterId": chapter["Id"],
            "PonitStyle": point["PonitStyle"],
            "NeedEnergy": energy,
            "SuggestSoilderID": 10000 * ((main_arm(fight) - 2) % ARMS + 1) + tier_of(c),
            **slots(rewards, 3, "Reward"),
            "RewardExp": (10 + 2 * fight) * energy,
            "Monster": id,
            "Image": foe(fight)[1],
            "Name": fight_name(id, chapter, point),
            "Story": say(f"FightPoint_text_{point['Point']}", point, "Text"),
        }


def fight_opponents():
    strength = math.inf
    for fight, id, chapter, point in fights():
        c = stage(fight)
        strength = min(0.85 * champions(c), 1.2 * strength)     # no fight is much harder than the last one
        name, icon = foe(fight)
        yield {
            "Id": id,
            **army(c, strength * HANDICAP[main_arm(fight)], fight),
            "Icon": icon,
            "Name": fight_name(id, chapter, point) if point["PonitStyle"] > 1 else name,
        }


def chapters():
    for number, chapter in enumerate(read("chapters"), 1):
        say(f"mon_c{chapter['Id']}", chapter, "Text")
        # Gems come last: the chapter's header has no picture for them.
        rewards = [("Prop", 50002, 1), ("Resource", RES[number % len(RES)], nice(3 * hour(stage(10 * number - 1)))),
                   ("Prestige", None, 20 * number), ("Gem", None, 20)]
        yield {
            "Id": chapter["Id"],
            **slots(rewards, 4, "Reward"),
            "RewardExp": None,
            "Name": say(f"Chapter_name_{chapter['Id']}", chapter),
        }


def dialogues():
    """The steward opens a chapter, its great boss ends it. The rows of a chapter stand together."""
    for number, chapter in enumerate(read("chapters")):
        boss = 100 * chapter["Id"] + read("points")[-1]["Point"]
        fight = len(read("points")) * (number + 1) - 1
        for trigger, side, portrait, speaker, line in (
                (1, 1, "steward", "Steward_name", "Opening"),
                (2, 2, foe(fight)[1], f"FightPoint_name_{boss}", "Ending")):
            yield {
                "Id": 2 * number + trigger,
                "value": chapter["Id"],
                "trigger": trigger,
                "posIndex": side,
                "resIndex": portrait,
                "roleName": speaker,
                "dramaText": say(f"Drama_{chapter['Id']}_{trigger}", chapter, line),
            }


# The tower

def tower():
    for floor in FLOORS:
        c = 4 + floor ** (2 / 3)
        name, icon = foe(floor - 1)
        weights = dict(zip(("GreenWeight", "BlueWeight", "PuepleWeight", "OrangeWeight"),
                           (300, 3 * floor, floor, floor // 5)))
        if floor % 10 == 0:             # equipment for certain
            sure = list(weights)[sum(floor > last for last in (20, 50, 80))]
            weights = {column: 1000 if column == sure else 0 for column in weights}
        yield {
            "Id": floor,
            "RunTime": 6,
            "FightTime": 8,
            **weights,
            **army(c, 0.8 * challenge(c, floor - 1), floor - 1, "Boss"),
            "BossIcon": icon,
            "BossName": name,
        }


def tower_buffs():
    return ({"Id": n, "BuffEffect": 50 * n} for n in range(1, 7))


def tower_runs():
    return ({"Id": n, "ResetPrice": 40 * 2 ** (n - 1)} for n in range(1, 5))


# The arena

def robots():
    for i in range(24):
        c = 6 + 0.8 * i
        name, icon = foe(i)
        yield {
            "Id": i + 1,
            "Power": nice(champions(c) / 3),
            "SumSkillLevel": whole(2 * c),
            "MaxSkillLevel": whole(c / 3),
            "SkillName": f"skill_{i % len(read('skills')) + 1}",
            **army(c, champions(c), i, "Boss"),
            "BossIcon": icon,
            "BossName": name,
        }


# The world

def resource_points():
    """The first digit of an id is the resource, which the map relies on for gold."""
    for kind, _ in enumerate(RES, 1):
        for row, level in enumerate(RESOURCE_LEVELS):
            c = level / 2.5
            yield {
                "Id": 1000 * kind + level,
                "Type": kind,
                "Level": level,
                **army(c, 0.5 * force(c), row + kind),
                "Speed": whole(hour(c) / 3600 * 100) / 100,
                "Treasure": 40,
            }


def scouting():
    return ({"Level": level, "Gold": nice(hour(level / 2.5) / 20)} for level in range(1, 71))


def scenery():
    for first, number in ((10001, 3), (20001, 11), (40001, 7)):
        for id in range(first, first + number):
            yield {"id": id, "icon": f"world_{id}.png"}


def world_bosses():
    for n in range(1, 6):
        yield {
            "Id": n,
            "BossLevel": 20 * n,
            "Hp": nice(100 * force(5 * n)),
            "StarPoint0": 10,
            "StarPoint1": 1000,
            "StarPoint2": 500,
            "BossName": "WorldBoss_name",
        }


def ghosts():
    """The guards of the pumpkins: three free fights, nine for gems. For gems the player meets any of the nine, by
    chance, so these are equally strong."""
    for i, id in enumerate([*range(10001, 10004), *range(10012, 10021)]):
        c = 8 + 1.5 * i if i < 3 else 16
        name, _ = foe(i)
        yield {
            "Id": id,
            **army(c, 0.8 * force(c), i),
            "Icon": "npc_14",  # the palest of all
            "PrefessionalName": "General_Ghost",
            "Name": name,
        }
