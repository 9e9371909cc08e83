"""What every table is made of: the lists beside this file, the texts that it names by key, and places for items."""
import re
from functools import cache
from pathlib import Path

LISTS = Path(__file__).parent / "lists"
LANGUAGES = {"en": "en", "zh": "zh-CN"}     # ending of a list's text columns: folder of the language

texts = {language: {} for language in LANGUAGES}


@cache
def read(name):
    """The rows of lists/NAME.tsv as records. Numbers are numbers, an empty cell is None."""
    head, *rows = (line.split("\t") for line in (LISTS / f"{name}.tsv").read_text("utf-8").splitlines())
    return [dict(zip(head, map(value, row + [""] * (len(head) - len(row))))) for row in rows]


def value(cell):
    if re.fullmatch(r"-?\d+", cell):
        return int(cell)
    if re.fullmatch(r"-?\d+\.\d+", cell):
        return float(cell)
    return cell or None


def say(key, row, column="Name", **numbers):
    """Files the texts that the row has in a column ("Name": Name_en, Name_zh) under the key, and gives the key back.

    "{Price}" in a text takes the number of that name, "{Seconds/60}" a part of it; "{1}" is left to the game.
    """
    for language, known in texts.items():
        text = fill(row[f"{column}_{language}"], row | numbers)
        if known.setdefault(key, text) != text:
            raise ValueError(f"{key} is both {known[key]!r} and {text!r}")
    return key


def fill(text, numbers):
    def number(match):      # with commas where the game has them, too
        told = numbers[match[1]] / int(match[2] or 1)
        return format(told, ",.10g" if told >= 10_000 else ".10g")
    return re.sub(r"\{([A-Za-z]\w*)(?:/(\d+))?\}", number, text)


def slots(items, number, name="Item"):
    """The columns of a row's items, each a kind, an index and a number; the empty places too."""
    items = items + [(None, None, None)] * (number - len(items))
    return {f"{name}{column}{i}": cell for i, item in enumerate(items)
            for column, cell in zip(("Type", "Index", "Num"), item)}
