#!/usr/bin/env python3
"""Makes the tables of the game, config/*.txt, and their texts, locales/*/tables.txt; also
the files of all other texts, which stand in texts/*.tsv.

    ./generate.py FOLDER     writes them there, as each build does for build/assets/
    ./check.py               tells whether they fit together
    ./simulate.py            plays with the curves and shows how fast players get on

The numbers follow the curves in curves.py. Names, texts and everything set by hand stand in lists/*.tsv, both
languages side by side; columns.tsv explains the columns whose names don't say enough. The other modules turn these
into rows, one function a table.
"""
import re
import sys
from pathlib import Path

import activities
import alliance
import army
import city
import lord
import opponents
import rewards
import tasks
from rows import LANGUAGES, read, say, texts

TEXTS = Path(__file__).resolve().parents[2] / "texts"
TABLES = {      # the game knows some tables by another name than their file's, see the comments
    **{name: lambda name=name: city.building(name) for name in (
        "Castle", "Barrack", "Barrack2", "Academy", "Forge", "Depot", "Depot2", "Farm", "Sawmill", "Quarry", "Mine")},
    "Depot3": lambda: city.building("Depot"),
    "MoneyFactory": lambda: city.building("MFactory"),              # MFactory
    "Technology": city.technologies,

    "Soilder": army.soldiers,
    "General": army.generals,
    "GeneralName": army.general_names,
    "GeneralExp": army.general_levels,
    "GeneralUpgrade": army.general_stars,
    "Recruit": army.recruiting,
    "Equipment": army.equipment,
    "EquipmentExp": army.equipment_levels,
    "EquipmentUnlock": army.equipment_slots,

    "PersonalLevel": lord.levels,
    "PersonalTitle": lord.titles,
    "PersonalSkill": lord.skills,
    "Prestige": lord.prestige,
    "Constellation": lord.stars,                                    # StarMap
    "Vip": lord.vip,
    "RecoverEnergy": lord.energy_purchases,

    "AllianceHall": alliance.hall,
    "AllianceTechnology": alliance.technologies,
    "AllianceTechLevel": alliance.technology_caps,

    "Chapter": opponents.chapters,
    "FightPoint": opponents.fight_points,
    "FightPointNPC": opponents.fight_opponents,
    "DramaDialogue": opponents.dialogues,
    "EndlessTower": opponents.tower,
    "TowerBuff": opponents.tower_buffs,
    "TowerReset": opponents.tower_runs,
    "ArenaRobot": opponents.robots,
    "Resource": opponents.resource_points,
    "detect": opponents.scouting,
    "world": opponents.scenery,
    "WorldBoss": opponents.world_bosses,
    "ActivityNPC": opponents.ghosts,

    "GrowMission": tasks.growth,
    "DailyAffairs": tasks.daily,

    "Prop": rewards.props,
    "Shop": rewards.shop,
    **{name: lambda name=name: rewards.rewards(name) for name in dict.fromkeys(row["Table"] for row in read("rewards"))},

    "Activity": activities.activities,
    "DigWildResTargetReward": activities.gathering_goals,           # WorldCollect
    "DigWildResRankReward": activities.gathering_ranks,             # CollectRankingReward
    "MagicBoxVip": activities.magic_boxes,
}
FILES = {"RankReward": "ArenaRankReward", "ScoreReward": "ArenaScoreReward"}
COLUMNS = {row["Column"]: (row["Type"], row["Meaning"]) for row in read("../columns")}


def make():
    """Every file with what it holds."""
    files = {f"config/{FILES.get(name, name)}.txt": table(name, list(rows())) for name, rows in TABLES.items()}
    for row in read("texts"):
        say(row["Key"], row, "Text")
    files |= {f"locales/{LANGUAGES[language]}/tables.txt": language_table(known) for language, known in texts.items()}
    return files | {path: text for file in sorted(TEXTS.glob("*.tsv")) for path, text in languages(file)}


def table(name, rows):
    """Types, names, meanings, rows. Empty cells at the end of a row are left out, since the game would take a TAB there
    for one cell more."""
    columns = list(dict.fromkeys(column for row in rows for column in row))
    head = [meaning(name, column, [row.get(column) for row in rows]) for column in columns]
    lines = [[kind for kind, _ in head], columns, [text for _, text in head]]
    lines += [[cell(row.get(column)) for column in columns] for row in rows]
    return "".join("\t".join(line).rstrip("\t") + "\r\n" for line in lines)


def cell(value):
    if isinstance(value, float):
        return f"{value:.7f}".rstrip("0").rstrip(".")
    return "" if value is None else str(value)


def meaning(table, column, values=()):
    """Type and meaning of a column: its own in this table, or what the name means in every table. One that isn't
    explained has a name that says all, and its values tell the type."""
    stem = column.rstrip("0123456789")      # ItemNum0, ItemNum1 ... mean the same
    names = (f"{table}.{column}", column, f"{table}.{stem}", stem)
    return next((COLUMNS[name] for name in names if name in COLUMNS), (kind(values), column))


def kind(values):
    cells = [cell(value) for value in values if value is not None]
    number = re.compile(r"-?\d+(\.\d+)?")
    if not all(map(number.fullmatch, cells)):
        return "STRING"
    return "FLOAT" if any("." in text for text in cells) else "INT"


def language_table(known):
    head = "# Made by tools/tables/generate.py; change the lists there.\n"
    return head + "".join(f"{key}\t{known[key]}\n" for key in sorted(known, key=in_order))


def languages(file):
    """The file of each language, with all notes. Where the game finds no translation, it shows the English text."""
    head, *rows = (line.split("\t") for line in file.read_text("utf-8").splitlines())
    for column, language in enumerate(head[1:], 1):
        lines = ("\t".join(filter(None, row[:1] + row[column:column + 1])) for row in rows)
        yield f"locales/{language}/{file.stem}.txt", "\n".join([*lines, ""])


def in_order(key):
    """Sorts Prop_name_9 before Prop_name_10."""
    return [(part.isdigit(), int(part) if part.isdigit() else part) for part in re.split(r"(\d+)", key)]


def main(folder):
    for path, text in make().items():
        file = Path(folder, path)
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_bytes(text.encode())


if __name__ == "__main__":
    sys.exit(main(sys.argv[1]) if len(sys.argv) == 2 else "generate.py FOLDER")
