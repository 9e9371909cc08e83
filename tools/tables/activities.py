"""The timed activities, and the tables that only they read."""
from curves import RES
from lord import VIPS
from rows import read, say, slots

LONG_AGO = "2000/01/01 00:00:00"


def activities():
    for activity in read("activities"):
        by_opening = activity["AfterServerOpened_ST"] is not None
        yield {
            "Id": activity["Id"],
            "Display": activity["Display"],
            "Class": activity["Class"],
            "modelClass": activity["modelClass"],
            "StartTime": None if by_opening else LONG_AGO,
            "EndTime": None,
            "Region1": None,
            "RegionStartTime1": None,
            "RegionEndTime1": None,
            **{column: activity[column] for column in ("AfterServerOpened_ST", "AfterServerOpened_ET", "ActStartTime",
                                                       "ActEndTime", "Param0", "Picture")},
            "Name": say(f"Activity_name_{activity['Id']}", activity),
            "Describe": say(f"Activity_text_{activity['Id']}", activity, "Text"),
        }


def gathering_goals():
    targets = (50_000, 200_000, 500_000, 2_000_000, 5_000_000, 10_000_000, 20_000_000, 50_000_000)
    for number, res in enumerate(RES, 1):
        yield {
            "Id": number,
            **{f"Target{i}": targets[i] if i < len(targets) else None for i in range(11)},
            **slots([("Prop", 40001, 5 * i) for i in range(1, len(targets) + 1)], 11),
            "TargetType": res.upper(),
        }


def gathering_ranks():
    ranks = ((1, 1, 50003, 5), (2, 2, 50003, 3), (3, 3, 50003, 2), (4, 10, 50002, 3), (11, 50, 50002, 1))
    rows = ((res, *rank) for res in RES for rank in ranks)
    for number, (res, first, last, card, cards) in enumerate(rows, 1):
        yield {
            "Id": number,
            "TargetType": res.upper(),
            "RankUp": first,
            "RankDown": last,
            **slots([("Prop", card, cards)], 1),
        }


def magic_boxes():
    return ({"Level": v + 1, "Times": 5 + 2 * v} for v in VIPS)
