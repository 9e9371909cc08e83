"""Names every picture, animation, sound, layout and text that nothing in the game asks for.

The code puts some names together: "xing" and a number, "icon/res/Icon_" and a building, a general and "_woman". Such a
name counts as asked for when it consists of pieces that all stand somewhere, and short ones always do.
"""
import pathlib
import re
import sys

CODE = ("app", "base", "engine", "game", "net", "server", "state", "ui")
ASSETS = pathlib.Path("assets")
DATA = pathlib.Path("build/assets")      # what the build has made of them and of the tables


def read(*patterns):
    return "\n".join(file.read_text("utf-8") for pattern in patterns for file in pathlib.Path().glob(pattern)
                     if not file.name.endswith("Test.cpp") and "testing" not in file.parts)


code = read(*(f"{folder}/**/*.{ending}" for folder in CODE for ending in ("cpp", "h")))
literals = re.findall(r'"((?:[^"\\\n]|\\.)*)"', code)
data = read("assets/ui/**/*.layout", "build/assets/config/*.txt", "assets/look.txt", "assets/**/*.xml", "protocol/*.proto")
names = {part for word in re.findall(r"[\w.-]+", "\n".join(literals) + "\n" + data) for part in (word, *word.split("."))}
beginnings = {literal.split("/")[-1] for literal in literals} - {""}
endings = {literal.split(".")[0] for literal in literals if literal.startswith("_")}


def is_name(text):
    return text in names or text.isdigit()


def is_asked_for(name):
    if len(name) < 3 or is_name(name):
        return True
    return any(is_name(name[:end]) and name[end:] in endings
               or name[:end] in beginnings and (is_name(name[end:]) or any(
                   is_name(name[end:middle]) and name[middle:] in endings for middle in range(end + 1, len(name))))
               for end in range(2, len(name)))


files = [file for ending in ("svg", "xml", "mp3", "wav", "layout") for file in ASSETS.rglob(f"*.{ending}")]
unused = [str(file) for file in files if not is_asked_for(file.name.split(".")[0])]
for file in (DATA / "locales/en").glob("*.txt"):
    keys = [line.split("\t")[0] for line in file.read_text("utf-8").splitlines() if line and not line.startswith("#")]
    unused += [f"{file}: {key}" for key in keys if not is_asked_for(re.sub(r"\.\w+$", "", key))]
print("\n  ".join(["Nothing in the game asks for", *sorted(unused)]) if unused else "Everything is asked for.")
sys.exit(bool(unused))
