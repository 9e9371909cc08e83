"""What the lord grows in: levels, titles, prestige, skills, stars and VIP."""
import math

from curves import castle_of, hour, lord_need, nice, slot
from rows import LANGUAGES, read, say

LEVELS = range(1, 101)
PRESTIGE_LEVELS = range(1, 31)
VIPS = range(15)                    # as shown to the player; the table and the wire count one more
CONSTELLATIONS = range(1, 13)


def levels():
    for level in LEVELS:
        yield {
            "Level": level,
            "NeedPersonalExp": lord_need(level),
            "SoldiersNum": slot(level),
            "MaxGenaral": 5 + level // 4,
        }


def titles():
    for title in read("titles"):
        n = title["TitleLevel"]
        lord = 5 * (n - 1)
        yield {
            "TitleLevel": n,
            "DailyPrestige": 10 * n,
            "NeedMinPersonalLevel": lord,
            "UpgradeNeedGold": nice(6 * hour(castle_of(lord))) if lord else 0,
            "TitleName": say(f"Title_name_{n}", title),
        }


def prestige():
    for level in PRESTIGE_LEVELS:
        yield {"Level": level, "NeedMinPrestige": 20 * (level - 1) ** 2}


def skills():
    for skill in read("skills"):
        yield {
            "Id": skill["Id"],
            "EffectAdd": skill["EffectAdd"],
            "SkillIcon": skill["SkillIcon"],
            "SkillName": say(f"Skill_name_{skill['Id']}", skill),
            "SkillDescribe": say(f"Skill_text_{skill['Id']}", skill, "Text"),
        }


def stars():
    """Twelve constellations: four attributes, life and attack of one arm, and soldiers led."""
    for c in CONSTELLATIONS:
        arm = (c - 1) % 4 + 1
        points = [(2, kind, f"Star_effect_{kind}", c, 3 * c) for kind in (1, 2, 3, 4)]
        points += [
            (3, 2 * arm, f"Star_effect_5_{arm}", 2 * c, 4 * c),
            (3, 2 * arm - 1, f"Star_effect_6_{arm}", (c + 1) // 2, c),
            (2, 5, "Star_effect_7", 5 * c, 5 * c),
        ]
        for number, (target, kind, effect, low, high) in enumerate(points, 1):
            yield {
                "Id": 10000 * c + number,
                "ConstellationNeedChapter": 1098 + c if c > 1 else 0,
                "ActivateCost": 2 * c + 2,
                "ResetCost": None if low == high else c + 1,
                "EffectTarget": target,
                "EffectType": kind,
                "ValueDown": low,
                "ValueUp": high,
                "ConstellationEffectDes": effect,
            }


def vip():
    for v in VIPS:
        row = {
            "Level": v + 1,
            "VIP_Display": v,
            "Gem": 50 * v * (v + 1),
            "ConstructNum": 3 + sum(v >= step for step in (2, 5, 8, 10)),
            "DevelopWaitNum": v // 3,
            "ProductWaitNum": 1 + v // 3,
            "UpgradeSoilderWaitNum": v // 3,
            "MarchNum": 2 + v // 3,
            "BuyEnergyTimes": 1 + v,
            "ResetDailyTimes": v // 2,
            "ResetTower": min(3, math.ceil(v / 3)),
            "BuyArenaTimes": arena_fights(v + 1),       # the arena reads the row whose Level is the shown number
        }
        yield row | {"text": benefits(v, row | {"BuyArenaTimes": arena_fights(v)})}


def arena_fights(v):
    return min(10, v)


def benefits(v, row):
    """The text of a VIP level: one line for each thing that it gives."""
    lines = [line | {"Value": row[line["Column"]]} for line in read("vip") if row[line["Column"]]]
    text = {f"Text_{language}": "\\n".join(line[f"Text_{language}"].replace("{Value}", str(line["Value"]))
                                           for line in lines) for language in LANGUAGES}
    return say(f"Vip_text_{v}", text, "Text")


def energy_purchases():
    for n in VIPS:
        yield {"Id": n + 1, "RecoverEnergyNum": 10, "CostGemNum": 10 * (n + 1)}
