"""Items, the shop, and the tables of fixed rewards."""
from rows import LANGUAGES, read, say, slots

# Tables with one item in each row, whose columns have no number in their names.
SINGLE = ("ActivityFindFortune", "Dailylottery", "DailylotteryBonus", "NewHandRewards")
TEXTS = {           # the columns that take the texts of a row
    "EveryFirstPay": ("FoodName",),
    "LimitFight": ("FightPointName",),
    "Mooncake": ("MooncakeName", "MooncakeDes"),
    "Pay": ("Desc",),
    "ScoreReward": ("Title",),
}


def props():
    for item in read("items"):
        yield {
            **{column: item[column] for column in ("Id", "Icon", "Tab", "Station", "type", "tabIndex", "Param0", "Param1",
                                                   "Param2", "Resourcestyle", "mode", "PriceStyle", "Price")},
            "Name": say(f"Prop_name_{item['Id']}", item),
            "Desc": say(f"Prop_text_{item['Id']}", item, "Text"),
        }


def shop():
    for item in read("items"):
        if item["ShopTab"]:
            yield {
                "Id": item["Id"],
                "Tab": item["ShopTab"],
                "PriceStyle": item["PriceStyle"],
                "Price": item["Price"],
                "Name": f"Prop_name_{item['Id']}",
            }


def rewards(table):
    """The rows that the list of rewards has for a table. A table without a key of its own takes the rows' numbers.

    A field that is "worth" takes what the row's items are worth.
    """
    rows = [row for row in read("rewards") if row["Table"] == table]
    fields = [dict(field.split("=") for field in row["Fields"].split("; ")) for row in rows]
    columns = list(dict.fromkeys(column for row in fields for column in row))
    found = [[item.split(":") for item in (row["Items"] or "").split("; ") if item] for row in rows]
    places = max(map(len, found))
    for number, (row, known, won) in enumerate(zip(rows, fields, found), 1):
        key = next((column for column in columns if column.lower() == "id"), "Id")
        made = {key: known.get(key, number), **items(table, won, places)}
        for column in columns:
            made[column] = worth(won) if known.get(column) == "worth" else known.get(column, made.get(column))
        yield made | names(table, made[key], row)


def worth(items):
    """What players are told that some items are worth: the gems that the shop asks for them."""
    prices = {str(item["Id"]): item["Price"] for item in read("items") if item["PriceStyle"] == 2}
    return sum(int(number) * (1 if kind == "Gem" else prices[index]) for kind, index, number in items)


def items(table, found, places):
    if table == "AllianceContribute":       # its rewards are named by the numbers of the wire, so they stand as fields
        return slots([], 3, "Reward") | slots([], 3, "GemReward")
    if table == "ScoreReward":
        return ranges(found, places)
    if table in SINGLE:
        return dict(zip(("ItemType", "ItemIndex", "ItemNum"), found[0]))
    return slots(found, places, "Reward" if table == "WorldBossReward" else "Item")


def ranges(items, places):
    """Items whose number is drawn by chance. "2-4" is a number from 2 to 4."""
    row = {}
    for i, (kind, index, number) in enumerate(items + [(None, None, "-")] * (places - len(items))):
        low, up = number.split("-")
        row |= {f"ItemType{i}": kind, f"ItemIndex{i}": index, f"ItemNumLow{i}": low, f"ItemNumUp{i}": up}
    return row


def names(table, id, row):
    """The text columns of a row. Where there are two, a bar stands between name and description."""
    columns = TEXTS.get(table, ())
    parts = {language: (row[f"Text_{language}"] or "").split(" | ") for language in LANGUAGES}
    return {column: say(f"{table}_{part}_{id}", {f"Name_{language}": found[i] for language, found in parts.items()})
            for i, (column, part) in enumerate(zip(columns, ("name", "text")))}
