#!/usr/bin/env python3
"""Checks that the tables fit together.

They are read the way the game reads them, so this also finds what the game would stumble over.
"""
import re
import unittest
from itertools import pairwise
from math import sqrt
from pathlib import Path

import generate
from rewards import worth

ASSETS = Path(__file__).resolve().parents[2] / "assets"


def load(file, text):
    """Key to row. Empty numbers are absent, and so are the cells that a short row lacks."""
    *lines, rest = text.split("\r\n")
    assert lines and not rest and "" not in lines, f"{file}: every row ends with CR LF, none is empty"
    types, names, _, *rows = (line.split("\t") for line in lines)
    table = {}
    for cells in rows:
        assert len(cells) <= len(names), f"{file}: a row has more cells than names: {cells}"
        row = {name: number(cell) if kind in ("INT", "FLOAT") else cell
               for kind, name, cell in zip(types, names, cells) if cell or kind not in ("INT", "FLOAT")}
        assert row.get(names[0]) not in (None, "", *table), f"{file}: the key is missing or there twice: {cells}"
        table[row[names[0]]] = row
    return table


def number(cell):
    return float(cell) if "." in cell else int(cell)


made = generate.make()
tables = {Path(path).stem: load(path, text) for path, text in sorted(made.items()) if path.startswith("config/")}
texts = {language: dict(line.split("\t") for line in made[f"locales/{language}/tables.txt"].splitlines()
                        if not line.startswith("#"))
         for language in generate.LANGUAGES.values()}

REFERENCES = {      # column: the table whose key stands in it
    "Activity.Param0": "General GeneralName",
    "Constellation.ConstellationNeedChapter": "Chapter",
    "DramaDialogue.value": "Chapter",
    "FightPoint.ChapterId": "Chapter",
    "FightPoint.Monster": "FightPointNPC",
    "FightPoint.SuggestSoilderID": "Soilder",
    "General.NameId": "GeneralName",
    "MonsterType": "Soilder",
    "Recruit.PropID": "Prop",
    "Shop.Id": "Prop",
    "Soilder.EffcetSkillID": "PersonalSkill",
}
PICTURES = {        # column: where the pictures that it names lie
    "Activity.Picture": "icon/res/",
    "ActivityNPC.Icon": "icon/tubiao_touxiang/ icon/tubiao_renwutouxiang/",
    "AllianceTechnology.TechIcon": "icon/tubiao_jineng/",
    "ArenaRobot.SkillName": "icon/tubiao_jineng/",
    "BossIcon": "icon/tubiao_touxiang/ icon/tubiao_renwutouxiang/",
    "DailyAffairs.MissionPicture": "icon/task0/",
    "DramaDialogue.resIndex": "icon/juqing_renwu/",
    "Equipment.Icon": "icon/tubiao_zhuangbei/",
    "EveryFirstPay.FoodIcon": "icon/res/",
    "FightPointNPC.Icon": "icon/tubiao_touxiang/ icon/tubiao_renwutouxiang/",
    "Image": "icon/tubiao_renwutouxiang/",
    "Mooncake.MooncakeIcon": "icon/res/",
    "Pay.Icon": "icon/res/",
    "PersonalSkill.SkillIcon": "icon/tubiao_jineng/",
    "Prop.Icon": "icon/prop0/ icon/prop1/",
    "Soilder.Icon": "icon/tubiao_bingzhong0/ icon/tubiao_bingzhong/",
    "Soilder.SkillName": "icon/soldier_skills/",
    "Technology.Icon": "icon/technology0/",
    "icon_small": "icon/tubiao_bingzhong/",
    "world.icon": "map/worldBg.sheet/",
}
ITEMS = {"Prop": "Prop", "Soilder": "Soilder", "Equipment": "Equipment"}
PLAIN_ITEMS = {"Gem", "Prestige", "Exp", "Spirit"}      # kinds that need no id
RESOURCES = {"food", "wood", "stone", "iron", "gold"}


def ids(text):
    """The numbers of "1-3 7"."""
    ends = ([int(end) for end in part.split("-")] for part in text.split())
    return {id for end in ends for id in range(end[0], end[-1] + 1)}


ROWS = {            # rows that the game asks for by their key
    "Activity": "5-7 9-12 14 18 22 23 999",
    "ActivityFindFortune": "1-16",
    "ActivityNPC": "10001-10003 10012-10020",
    "AllianceContribute": "1-6",
    "AllianceTechnology": "1-8",
    "Constellation": " ".join(f"{10000 * c + 1}-{10000 * c + 7}" for c in range(1, 13)),
    "Dailylottery": "10069 10071 10078-10081",
    "DailylotteryBonus": "1-3",
    "Equipment": "30001 30007-30010 50004 50010",
    "EquipmentExp": "1-4",
    "EveryFirstPay": "10001-10003",
    "FightPoint": "110000",
    "Friend": "10001",
    "General": "30003 40001",
    "GeneralExp": "1-111",
    "GeneralName": "20003 30003",
    "GeneralRecuitReward": "1-5",
    "GeneralUpgrade": "0-10",
    "GrowMission": "209001 210101",
    "LoginRewards": "1-5",
    "MagicBoxVip": "1-15",
    "Mooncake": "10001-10005",
    "Pay": "10001-10005 20001-20006 30001-30014 40001-40003",
    "PayRewards": "20001-20014",
    "PersonalLevel": "1-100",
    "PersonalSkill": "1-12",
    "PersonalTitle": "1-20",
    "Prop": "10016 20001-20007 30001-30003 40001 60002 60003",
    "ReLoginRewards": "1",
    "Recruit": "1-3",
    "Soilder": "10001-10006 20001-20006 30001-30006 40001-40006",
    "TowerBuff": "1-6",
    "Vip": "1-15",
    "WorldBossReward": "1-5",
    "detect": "1-70",
}
BUILDINGS = ("Castle", "MoneyFactory", "Barrack", "Barrack2", "Academy", "Forge", "Depot", "Depot2", "Depot3",
             "Farm", "Sawmill", "Quarry", "Mine")


def column(file, name):
    return [row.get(name) for row in tables[file].values()]


def force(soldiers, attributes):
    """How strong an army is: its soldiers by id, and the four attributes of its general together."""
    stats = ((number, tables["Soilder"][id]) for id, number in soldiers)
    return sum(number * sqrt(row["HP"] * row["Attack"]) for number, row in stats) * (1 + attributes / 1000)


class Tables(unittest.TestCase):
    def each(self, cases, message="{0}"):
        """Fails with a line for every case, so that one run names all that is wrong."""
        found = [message.format(*case) if isinstance(case, tuple) else case for case in cases]
        if found:
            self.fail("\n".join(["", *found]))

    def test_every_id_named_by_a_table_exists(self):
        def missing():
            for file, rows in tables.items():
                for key, row in rows.items():
                    for name, cell in row.items():
                        stem = name.rstrip("0123456789")
                        targets = REFERENCES.get(f"{file}.{name}", REFERENCES.get(stem, "")).split()
                        for id in str(cell).split(",") if targets and cell else ():
                            for target in targets:
                                if float(id) not in tables[target]:
                                    yield file, key, name, cell, target
        self.each(missing(), "{0} {1}: {2} {3} is not in {4}")

    def test_every_item_exists(self):
        def missing():
            for file, rows in tables.items():
                for key, row in rows.items():
                    for name, kind in row.items():
                        if not re.fullmatch(r"(Item|Reward)Type\d*", name) or not kind or file == "AllianceContribute":
                            continue
                        index = row.get(name.replace("Type", "Index"), "")
                        known = (index in RESOURCES if kind == "Resource" else
                                 float(index or 0) in tables[ITEMS[kind]] if kind in ITEMS else kind in PLAIN_ITEMS)
                        number = row.get(name.replace("Type", "Num"), row.get(name.replace("Type", "NumLow"), 0))
                        if not known or number < 1:
                            yield file, key, name, kind, index, number
        self.each(missing(), "{0} {1}: {2} is {3}, {4}, {5}")

    def test_every_text_exists_in_both_languages(self):
        english, chinese = texts.values()
        self.each(sorted(english.keys() ^ chinese.keys()), "{0}")
        self.each((key for key, text in english.items()
                   if set(re.findall(r"\{.*?\}", text)) != set(re.findall(r"\{.*?\}", chinese[key]))))

        def missing():
            for file, rows in tables.items():
                for key, row in rows.items():
                    for name, cell in row.items():
                        if generate.meaning(file, name)[1].startswith("text key") and cell and cell not in english:
                            yield file, key, name, cell
        self.each(missing(), "{0} {1}: {2} {3} has no text")

    def test_every_picture_exists(self):
        drawn = {str(file.relative_to(ASSETS).with_suffix("")) for file in ASSETS.rglob("*.svg")}

        def named():
            for file, rows in tables.items():
                for key, row in rows.items():
                    for name, cell in row.items():
                        for folder in PICTURES.get(f"{file}.{name}", PICTURES.get(name, "")).split():
                            yield file, key, folder + cell.removesuffix(".png")
            for key, row in tables["General"].items():
                woman = str(row["NameId"])[0] == "3" and row["Name"] != "General_Hero"
                for folder in ("icon/tubiao_wujiang/", "icon/tubiao_touxiang/"):
                    yield "General", key, folder + row["IconPrefix"] + "_woman" * woman
            for key, row in tables["GrowMission"].items():
                yield "GrowMission", key, f"icon/{row['IconDir']}{row['Icon']}"
            for key, row in tables["Activity"].items():
                if row.get("ActStartTime"):         # gets a button on the main screen during its hours
                    yield "Activity", key, "ui/image/zhuUI/" + row["Picture"].removesuffix(".png")
        self.each(((*place, picture) for *place, picture in named() if picture not in drawn), "{0} {1}: {2} is missing")

    def test_rows_that_the_game_asks_for(self):
        self.each(((file, id) for file, wanted in ROWS.items() for id in sorted(ids(wanted)) if id not in tables[file]),
                  "{0} has no row {1}")

    def test_levels_and_prices_of_buildings(self):
        for file in BUILDINGS:
            with self.subTest(file):
                self.assertEqual(list(tables[file]), list(range(1, 31)))
                self.assertTrue(all(column(file, "UpgradeSec")), "without a time the button to build is hidden")
                self.assertEqual(column(file, "AcademyLevel") + column(file, "BarrackLevel2"), [None] * 60,
                                 "the panel doesn't show these, so the player would not learn what is missing")
        self.assertGreaterEqual(tables["Castle"][1]["LandNum"], 4, "the guide builds on the fourth plot")

    def test_no_more_needs_than_a_panel_shows(self):
        for file, prefix in (*((file, "") for file in (*BUILDINGS, "Technology")), ("Soilder", "Train"),
                             ("Soilder", "Upgrade")):
            needs = [f"{prefix}{need}" for need in ("CastleLevel", "BarrackLevel", "UpgradePrestigeLevel", "CostFood",
                                                    "CostWood", "CostIron", "CostStone", "CostGold")]
            self.each((f"{file} {key}" for key, row in tables[file].items()
                       if sum(bool(row.get(need)) for need in needs) > 4))

    def test_order_and_ends_of_lists(self):
        fights = {chapter: [id for id, row in tables["FightPoint"].items() if row["ChapterId"] == chapter]
                  for chapter in tables["Chapter"]}
        scores = list(tables["ArenaScoreReward"].values())
        ranks = list(tables["ArenaRankReward"].values())
        weights = ("GreenWeight", "BlueWeight", "PuepleWeight", "OrangeWeight")
        spoken = [float(chapter) for chapter in column("DramaDialogue", "value")]
        slots = {(row["Quality"], row.get("SLevel", 0)) for row in tables["EquipmentUnlock"].values()}
        soldiers = column("Soilder", "BarrackLevel")
        technologies = {str(kind) for kind in column("Technology", "Technology")}
        for rule, holds in {
            "a chapter has the fights chapter * 100 + 0 to 9":
                all(ids == [100 * chapter + n for n in range(10)] for chapter, ids in fights.items()),
            "dialogues stand in the order of their chapters": spoken == sorted(spoken),
            "scores and ranks have no gap and end open":
                all(a["ScoreUp"] + 1 == b["ScoreLow"] for a, b in pairwise(scores)) and "ScoreUp" not in scores[-1]
                and all(a["RankLow"] + 1 == b["RankUp"] for a, b in pairwise(ranks)) and "RankLow" not in ranks[-1],
            "every tenth floor of the tower has equipment for certain":
                all([row[weight] for weight in weights].count(1000) == (floor % 10 == 0)
                    for floor, row in tables["EndlessTower"].items()),
            "every kind of general has a row of slots, and every number of slots a general":
                slots >= {("C", 0), ("B", 0), ("A", 0), *(("S", star) for star in range(11))}
                and set(column("EquipmentUnlock", "UnlockEquipment")) == set(range(1, 7)),
            "the gift for new players has eight places": len(tables["NewHandRewards"]) <= 8,
            "no two soldiers share a barracks level": len(set(soldiers)) == len(soldiers),
            "the highest VIP level sells the seventh building queue, the last one with a price":
                max(column("Vip", "ConstructNum")) == 7,
            "every energy purchase that VIP allows has a price":
                max(column("Vip", "BuyEnergyTimes")) <= len(tables["RecoverEnergy"]),
            "gold mines, and only they, have ids that begin with 5":
                all((str(id)[0] == "5") == (row["Type"] == 5) for id, row in tables["Resource"].items()),
            "a hall level has its row of technology caps":
                list(tables["AllianceTechLevel"]) == list(tables["AllianceHall"]) == list(range(1, 11)),
            "soldiers name technologies that exist":
                all(set(pair.split(",")) <= technologies for pair in column("Soilder", "EffcetTechID")),
        }.items():
            with self.subTest(rule):
                self.assertTrue(holds)

    def test_bundles_save_what_their_tags_promise(self):
        packages = tables["Pay"]
        gems = packages[10001]["ItemNum0"] / packages[10001]["Price"]       # that money buys
        for id, percent in {40001: 30, 40002: 40, 40003: 50}.items():
            bundle = packages[id]
            with self.subTest(bundle["Desc"]):
                single = worth([(bundle[f"ItemType{i}"], str(bundle[f"ItemIndex{i}"]), bundle[f"ItemNum{i}"])
                                for i in range(3)])
                self.assertEqual(round(100 * (1 - bundle["Price"] * gems / single)), percent)

    def test_what_the_guide_for_new_players_relies_on(self):
        missions = sorted((row["Order"], id) for id, row in tables["GrowMission"].items())
        archer, tanner, first = tables["Soilder"][10001], tables["General"][40001], tables["FightPointNPC"][110000]
        own = force([(10001, 30), (20001, 10), (30001, 10), (40001, 10)],
                    sum(tanner[f"{name}Base"] for name in ("Str", "Agi", "Int", "Dura")))
        foe = force([(first[f"MonsterType{i}"], first[f"MonsterNum{i}"]) for i in range(6)],
                    sum(first[f"General{name}"] for name in ("Str", "Agi", "Int", "Dura")))
        experience = [row[name.replace("Type", "Num")] for file in ("GrowMission", "DailyAffairs")
                      for row in tables[file].values() for name, kind in row.items()
                      if kind == "Exp" and (row["Param"] <= 5 if file == "GrowMission" else row["CastleLevel"] == 1)]
        for rule, holds in {
            "three fields follow each other with two builders":
                max(tables[field][1]["UpgradeSec"] for field in BUILDINGS[-4:]) <= 3,
            "twenty archers cost what a new player has, and one gem of waiting":
                20 * max(archer["TrainCostFood"], archer["TrainCostWood"]) <= 5000 and 20 * archer["TrainSec"] <= 60,
            "sixty soldiers win the first fight with three stars": own >= 1.5 * foe,
            "it collects the barracks first, then the twenty archers":
                missions[0][1] == 209001 and tables["GrowMission"][210101]["Order"] == 2
                and tables["GrowMission"][210101]["Param2"] == "20",
            "one reward does not lift the lord to level 3, where the tour of the world begins":
                max(experience) <= 150,
        }.items():
            with self.subTest(rule):
                self.assertTrue(holds)


if __name__ == "__main__":
    unittest.main()
