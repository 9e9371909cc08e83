#include "app/Road.h"

#include <stdexcept>

namespace korvalt {

void Road::waitFor(std::string_view widget, float most) {
    if (!pilot.until([&] { return pilot.sees(widget); }, most))
        throw std::runtime_error("Road: " + std::string(widget) + " never came");
    pilot.wait(0.5f);  // until it has moved in
}

void Road::picture(const std::string& step) {
    pilot.picture("road_" + std::to_string(++steps_) + "_" + step + suffix_);
}

void Road::enterAsNewPlayer(std::string_view name) {
    pilot.wait(0.6f);
    picture("logo");
    waitFor("UpdateBar");
    picture("update");
    waitFor("loadingPanel");
    picture("title");
    waitFor("TextButton_jinru");
    picture("login");
    pilot.tap("TextButton_jinru");
    waitFor("tiName");
    picture("name");
    pilot.type("tiName", name);
    pilot.tap("TextButton_queren");
    waitFor("sceneloading");
    picture("entering");
    waitFor("zhuUI_neicheng");
    if (!pilot.until([&] { return !pilot.sees("dengluloading_1"); }))
        throw std::runtime_error("Road: the login screen never closed");
    pilot.wait(0.5f);
    picture("city");
}

}  // namespace korvalt
