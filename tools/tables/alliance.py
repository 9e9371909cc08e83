"""The alliance: its hall, what its members give, and its technologies."""
from rows import read, say

LEVELS = range(1, 11)


def hall():
    for level in LEVELS:
        yield {
            "Level": level,
            "MemberNum": 20 + 3 * level,
            "HelpAskNum": 5 + level,
            "Progress": 500 * level ** 2,
        }


def technologies():
    for tech in read("alliance"):
        yield {
            "Id": tech["Id"],
            "TechIcon": tech["TechIcon"],
            "ProgressAdd": tech["ProgressAdd"],
            "TechName": say(f"KV_UNION_Technology_{tech['Id']}", tech).removeprefix("KV_UNION_Technology_"),
            "TechDescribe": say(f"Alliance_technology_{tech['Id']}", tech, "Text"),
        }


def technology_caps():
    for level in LEVELS:
        yield {
            "Id": level,
            **{f"TechLv{tech['Id']}": 2 * (level - tech["Opens"] + 1) if level >= tech["Opens"] else None
               for tech in read("alliance")},
        }
