"""Buildings and research."""
import math

from curves import (BUILDINGS, LEVELS, YIELDS, cost, farms, output, plots, seconds, storage, study_cost, study_time)
from rows import read, say

TECHNOLOGY_LEVELS = 20


def costs(bill, prefix=""):
    return {f"{prefix}Cost{res.title()}": bill.get(res) for res in ("food", "wood", "iron", "stone", "gold")}


def per_second(hourly):
    """Rounded up, so that the hourly amount that a screen makes of it again is whole."""
    return math.ceil(hourly / 3600 * 1e7) / 1e7


def building(name):
    """One row a level; row n has the time and the price of the step from n - 1 to n."""
    opens = BUILDINGS[name][0]
    for n in LEVELS:
        castle = name == "Castle"
        yield {
            "Level": n,
            "CastleLevel": None if castle else max(n, opens),
            "BarrackLevel": max(1, n - 2) if castle else None,
            "BarrackLevel2": None,
            "AcademyLevel": None,
            "UpgradePrestigeLevel": None,
            **costs(cost(name, n)),
            **gives(name, n),
            "UpgradeSec": seconds(name, n),
        }


def gives(name, n):
    if name in ("Barrack", "Academy", "Forge"):
        return {"AddSpeed": 2 * n}
    if name == "Barrack2":
        return {}
    row = {"Storage": storage(name, n)}
    if name in YIELDS:
        row["Produce"] = per_second(YIELDS[name] * output(n))
    if name == "Castle":
        row |= {"LandNum": plots(n), "SpecialLandNum": farms(n)}
    return row


def technologies():
    for tech in read("technologies"):
        kind = tech["Technology"]
        for n in range(1, TECHNOLOGY_LEVELS + 1):
            yield {
                "Id": 100 * kind + n,
                "Technology": kind,
                "Level": n,
                "Dis": tech["Dis"],
                "CastleLevel": None,
                "BarrackLevel": None,
                "AcademyLevel": min(LEVELS[-1], tech["Academy"] + math.floor(1.4 * (n - 1))),
                "UpgradePrestigeLevel": max(0, n - 6) or None,
                **costs(dict.fromkeys(("food", "gold", tech["Paid"]), study_cost(n))),
                "Effect": 2 * n,
                "UpgradeSec": study_time(n),
                "Icon": tech["Icon"],
                "Name": say(f"Technology_name_{kind}", tech),
                "text": say(f"Technology_text_{kind}", tech, "Text", Effect=2),
            }
