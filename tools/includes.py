"""Names every #include that points the wrong way: a folder takes only from those above it in this list."""
import pathlib
import re
import sys

HOUSE = ["host", "engine", "base", "ui", "protocol", "net", "state", "game", "app"]
# The same for the features in game/. Files outside of their folders may include all of them.
FEATURES = """store reward shop equipment general building army academy battle march activity challenge star world city task rank
    union friend chat power mail lord main login settings guide""".split()
MAY = {folder: set(HOUSE[: place + 1]) for place, folder in enumerate(HOUSE)}
MAY["protocol"] = {"protocol"}
MAY["server"] = {"server", "host", "base", "protocol"}

wrong = [f"game/{folder.name}/ has no place among the FEATURES of tools/includes.py yet"
         for folder in sorted(pathlib.Path("game").iterdir())
         if folder.is_dir() and folder.name not in FEATURES + ["testing"]]
for folder, allowed in MAY.items():
    for source in sorted(pathlib.Path(folder).rglob("*")):
        if source.suffix not in (".h", ".cpp"):
            continue
        test = source.name.endswith("Test.cpp") or "testing" in source.parts
        for number, line in enumerate(source.read_text().splitlines(), 1):
            include = re.match(r'#include "(\w+)/', line)
            # Tests of the client may play against the local server.
            if include and include[1] in MAY and include[1] not in allowed | ({"server"} if test else set()):
                wrong.append(f"{source}:{number}: {folder}/ can't take {line.split()[1]}")
            feature = re.match(r'#include "game/(\w+)/', line)
            if feature and not test and {feature[1], source.parts[1]} <= set(FEATURES) and (
                    FEATURES.index(feature[1]) > FEATURES.index(source.parts[1])):
                wrong.append(f"{source}:{number}: game/{source.parts[1]}/ can't take {line.split()[1]}")
print("\n".join(wrong) or "All includes point the right way.")
sys.exit(bool(wrong))
