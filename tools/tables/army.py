"""Soldiers, generals and what they wear."""
import math

from city import costs
from curves import (POINTS, TIER_AT, TIERS, attribute, general_need, growth, nice, soldier_attack, soldier_cost,
                    soldier_life, soldier_load, soldier_time, tidy, whole)
from rows import read, say

TOP_LEVEL = 110                 # of a general
STARS = range(11)
FIRST_SS = 6                    # the star that makes an S general SS
ATTRIBUTES = ("Str", "Agi", "Int", "Dura")
LEADS = {"C": 10, "B": 20, "A": 35, "S": 60}        # soldiers that a general adds to each slot
SOULS = {"C": 20, "B": 60, "A": 200, "S": 600}      # for dismissing one


def soldiers():
    for soldier in read("soldiers"):
        kind, tier = divmod(soldier["Id"], 10000)
        arm = next(arm for arm in read("arms") if arm["Type"] == kind)
        paid_in = arm["Paid"].split()
        first = tier == TIERS[0]
        training = tidy(arm["Time"] * soldier_time(tier))
        step = None if first else nice(0.8 * (soldier_cost(tier) - soldier_cost(tier - 1)))
        yield {
            "Id": soldier["Id"],
            "Type": kind,
            "BarrackLevel": TIER_AT[tier] + kind - 1,       # no two soldiers share a level, so their order is fixed
            "Icon": soldier["Icon"],
            "icon_small": soldier["Icon"],
            "HP": whole(arm["Life"] * soldier_life(tier)),
            "Attack": whole(arm["Attack"] * soldier_attack(tier)),
            "Capacity": whole(arm["Load"] * soldier_load(tier)),
            "SecondsPerTile": arm["SecondsPerTile"],
            "EffcetTechID": arm["EffcetTechID"],
            "EffcetSkillID": arm["EffcetSkillID"],
            "NeedContribution": 100 * tier ** 2,
            "TrainCastleLevel": None,
            "TrainBarrackLevel": None,
            "TrainUpgradePrestigeLevel": None,
            **costs(dict.fromkeys(paid_in, soldier_cost(tier)), "Train"),
            "UpgradeCastleLevel": None,
            "UpgradeBarrackLevel": None,
            "UpgradeUpgradePrestigeLevel": None,
            **costs(dict.fromkeys(paid_in, step), "Upgrade"),
            "UpgradeSec": None if first else tidy(training / 2),
            "TrainSec": training,
            "HealCost": nice(soldier_cost(tier) / 2),
            "HealCostGem": 0.02 * tier,
            "Special1": say(f"Soilder_special_{kind}", arm, "Special"),
            **{f"Special{i}": None for i in range(2, 11)},
            "SkillName": say(f"KV_SoilderSkill_{kind}", arm, "Skill"),      # also the stem of the skill's icon
            "SkillDesc": say(f"Soilder_skill_{kind}", arm, "Text"),
            "Name": say(f"Soilder_name_{soldier['Id']}", soldier),
            "Desc": say(f"Soilder_text_{soldier['Id']}", soldier, "Text"),
        }


def generals():
    for general in read("generals"):
        quality = general["Quality"]
        row = {"Id": general["Id"], "NameId": general["NameId"], "Quality": quality}
        for name in ATTRIBUTES:
            base = attribute(POINTS[quality] * general[name] / 100)
            row |= {f"{name}Base": base, f"{name}Grow": growth(base)}
        yield row | {
            "SoilderAdd": LEADS[quality],
            "JiangHun": SOULS[quality],
            "IconPrefix": general["IconPrefix"],
            "Name": general["Profession"],
        }


def general_names():
    for general in read("generals"):
        yield {"Id": general["NameId"], "EngName": say(f"General_name_{general['NameId']}", general)}


def general_levels():
    for level in range(1, TOP_LEVEL + 2):       # the screens show the way to the next level, at the top level too
        yield {"Level": level, "NeedExp": general_need(level - 1)}


def general_stars():
    for star in STARS:
        yield {
            "SLevel": star,
            **{f"{name}BaseUograde": 100 * star for name in ATTRIBUTES},
            "SoilderAdd": LEADS["S"] + 25 * star,
            "CombineNeed": max(1, math.ceil(star / 2)),
            "IsSS": int(star >= FIRST_SS),
            "LevelShow": star - FIRST_SS + 1 if star >= FIRST_SS else star,
        }


def recruiting():
    hours = 3600
    for tier, free, fill, gems, chances in ((1, 3, 4 * hours, 20, (70, 28, 2, 0)),
                                            (2, 1, 24 * hours, 100, (20, 60, 19, 1)),
                                            (3, 1, 120 * hours, 300, (0, 30, 60, 10))):
        yield {
            "Id": tier,
            "FreeLimit": free,
            "FillSec": fill,
            **dict(zip(("ChanceC", "ChanceB", "ChanceA", "ChanceS"), chances)),
            "SureS": 10 if tier == 3 else None,
            "PropID": 50000 + tier,
            "GemPrice": gems,
        }


def equipment():
    for item in read("equipment"):
        yield {
            **{column: item[column] for column in ("Id", "Icon", "Quality", "Target", "EffectTarget", "Effect",
                                                   "EffectType", "Power", "GoldCost", "UpgradeFactor",
                                                   "Days")},
            "Name": say(f"Equipment_name_{item['Id']}", item),
            "Desc": say(f"Equipment_text_{item['Id']}", item, "Text"),
            "EffectDesc": say(f"Equipment_effect_{item['Target']}_{item['EffectTarget']}", item, "Effect"),
        }


def equipment_levels():
    top = 40
    for quality, step in enumerate((10, 30, 100, 300), 1):
        most = quality * top // 4
        yield {
            "Quality": quality,
            **{f"LevelExp{n}": n * step if n <= most else None for n in range(1, top + 1)},
            "MaxLevel": most,
        }


def equipment_slots():
    """Every star has a row, since a general without one could wear nothing."""
    slots = [(quality, None, number) for quality, number in (("C", 1), ("B", 2), ("A", 3), ("S", 4))]
    slots += [("S", star, 4 + (star >= 3) + (star >= 6)) for star in STARS[1:]]
    for number, (quality, star, unlocked) in enumerate(slots, 1):
        yield {"Id": number, "Quality": quality, "SLevel": star, "UnlockEquipment": unlocked}
