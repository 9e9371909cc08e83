// Draws a layout to a PNG, without the game: layout NAME [--size 640x960] [--language en] OUT.png
// The layout is read as it was last saved, everything else as it was last baked.
#include <cstdio>
#include <filesystem>
#include <string>

#include "base/Language.h"
#include "base/Modules.h"
#include "engine/Layout.h"
#include "engine/Stage.h"
#include "host/Files.h"
#include "ui/Modules.h"

// Builds the named layout on a headless stage and saves what the stage shows. Of the plain words
// the first is the name and the last of the others the output. The asset folder and the layout's
// path are relative, so the tool must be started where both can be found. The stage is declared
// before the modules and thus outlives them, and the language is set before the layout is built.
// It returns 2 for a wrong command line, 1 when a folder, the layout or the saving fails, and 0
// once the picture is saved.
int main(int argc, char** argv) {
    std::string name, out, language = "en";
    engine::StageSettings settings{.headless = true};
    bool ok = true;
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i];
        if (word == "--size" && i + 1 < argc)
            ok = std::sscanf(argv[++i], "%dx%d", &settings.width, &settings.height) == 2 &&
                 settings.width > 0 && settings.height > 0;
        else if (word == "--language" && i + 1 < argc)
            language = argv[++i];
        else if (word.starts_with("--"))
            ok = false;
        else
            (name.empty() ? name : out) = word;
    }
    if (!ok || out.empty()) {
        std::fputs("layout NAME [--size 640x960] [--language en] OUT.png\n", stderr);
        return 2;
    }
    if (!host::openFolders("build/assets", std::filesystem::temp_directory_path() / "korvalt-layout"))
        return 1;
    engine::Stage stage(settings);
    korvalt::Modules modules;
    korvalt::makeBaseModules(modules);
    korvalt::makeUiModules(modules);
    korvalt::LanguageManager->changeLang(language);

    const std::string path = "assets/ui/" + name + ".layout";
    const auto text = host::readFile(std::filesystem::absolute(path));
    if (!text) {
        std::fprintf(stderr, "There is no %s\n", path.c_str());
        return 1;
    }
    auto root = engine::Layout(*text, path).build();
    if (!root) return 1;
    stage.root().add(std::move(root));
    return stage.savePicture(out) ? 0 : 1;
}
