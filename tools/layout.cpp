// Draws a layout to a PNG, without the game: layout NAME [--size 640x960] [--data build/assets] out.png
#include <cstdio>
#include <filesystem>
#include <string>

#include "engine/Layout.h"
#include "engine/Stage.h"
#include "host/Files.h"

int main(int argc, char** argv) {
    std::string name, out, data = "build/assets";
    engine::StageSettings settings{.headless = true};
    bool ok = true;
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i];
        if (word == "--size" && i + 1 < argc)
            ok = std::sscanf(argv[++i], "%dx%d", &settings.width, &settings.height) == 2 &&
                 settings.width > 0 && settings.height > 0;
        else if (word == "--data" && i + 1 < argc)
            data = argv[++i];
        else if (word.starts_with("--"))
            ok = false;
        else
            (name.empty() ? name : out) = word;
    }
    if (!ok || out.empty()) {
        std::fputs("layout NAME [--size 640x960] [--data FOLDER] OUT.png\n", stderr);
        return 2;
    }
    if (!host::openFolders(data, std::filesystem::temp_directory_path() / "korvalt-layout")) return 1;
    engine::Stage stage(settings);
    auto root = stage.layouts().build(name);
    if (!root) return 1;
    stage.root().add(std::move(root));
    return stage.savePicture(out) ? 0 : 1;
}
