/*
 * Reads a layout text line by line into a flat list of parts and builds widget trees from that
 * list. The constructor finds the parent of a line by its indent, then takes kind, name, place and
 * attributes from its words. build() makes the widget of each part, runs its settings, puts it
 * into its parent and at the end tells the kinds that their widgets are filled. It changes nothing
 * in the parts, so it can run again and again. Layouts keeps what it has read by name until
 * forget().
 */
#include "engine/Layout.h"

#include <algorithm>

#include "engine/LayoutKinds.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "host/Files.h"
#include "host/Log.h"

namespace engine {
namespace {

// Both the height of an outermost widget without a place of its own and the mark by which build()
// knows a layout for the whole screen.
constexpr float designHeight = 960;

// The attribute that a word of the line sets, and its value. A word without a key is a switch, a type of text
// or an alignment.
const LayoutAttribute* attributeFor(const LayoutKind& kind, const Word& word, Word& value) {
    value = word;
    if (!word.key.empty()) return kind.attribute(word.key);
    // Types come before switches, so a type of the look hides an attribute of the same name, but
    // only in kinds that have a type.
    if (const LayoutAttribute* type = kind.attribute("type"); type && stage().theme().types.find(word.text))
        return type;
    if (const LayoutAttribute* sign = kind.attribute(word.text)) {
        value.text = "yes";
        return sign;
    }
    return kind.attribute("align");
}

}  // namespace

Layout::Layout(std::string_view text, std::string source) {
    // A line first drops all entries with the same or a deeper indent; the last one left is its
    // parent. With indents 0, 2, 4, 2 the fourth line drops two and lies in the first.
    std::vector<std::pair<int, int>> open;  // the indents and numbers of the widgets around the line
    Line line;
    while (nextLine(text, line)) {
        const auto report = [&](const auto&... what) {
            host::fault(source, ":", line.number, ": ", what...);
        };
        while (!open.empty() && open.back().first >= line.indent) open.pop_back();
        // From here on nothing enters open any more, so the lines after this one are left out too,
        // each with a report.
        if (open.empty() && !parts_.empty()) {
            report("expected one widget around all others; this one is left out");
            continue;
        }
        Part part;
        part.parent = open.empty() ? -1 : open.back().second;
        part.kind = findLayoutKind(line.words[0].text);
        if (!part.kind) {
            report("expected ", layoutKindNames(), " instead of \"", line.words[0].text,
                   "\"; it becomes a panel");
            part.kind = findLayoutKind("panel");
        }
        if (line.words.size() > 1 && line.words[1].text != "-") part.name = line.words[1].text;
        float numbers[4];
        size_t next = 2;
        for (float& number : numbers) {
            const auto read = next < line.words.size() && line.words[next].key.empty()
                                  ? toNumber(line.words[next].text)
                                  : std::nullopt;
            if (!read) break;
            number = *read;
            ++next;
        }
        // next started at 2, so less than 6 means that one of the four numbers is missing. Those
        // that were read are skipped, and the attributes begin at the word that stopped the loop.
        if (next < 6) {
            report("expected KIND NAME X Y WIDTH HEIGHT; \"", part.name,
                   "\" takes the place of what is around it");
            const Rect around =
                part.parent < 0 ? Rect{0, 0, Stage::width, designHeight} : parts_[part.parent].place;
            part.place = {0, 0, around.width, around.height};
        } else {
            part.place = {numbers[0], numbers[1], numbers[2], numbers[3]};
        }
        const Color around = part.parent < 0 ? stage().theme().textColor() : parts_[part.parent].textColor;
        part.textColor = around;

        LayoutScope scope{part, around};
        Word value;
        for (; next < line.words.size(); ++next) {
            const Word& word = line.words[next];
            const LayoutAttribute* attribute = attributeFor(*part.kind, word, value);
            if (!attribute)
                report("a ", part.kind->name, " has no \"", word.key.empty() ? word.text : word.key, "\"");
            else if (!attribute->read(scope, value))
                report("expected ", attribute->expected, " instead of \"", word.text, "\"");
        }
        // Has to run before the part is moved into parts_, as the scope still works on it.
        if (part.kind->finish) part.kind->finish(scope);
        open.emplace_back(line.indent, static_cast<int>(parts_.size()));
        parts_.push_back(std::move(part));
    }
}

std::unique_ptr<Widget> Layout::build() const {
    if (parts_.empty()) return nullptr;
    std::unique_ptr<Widget> tree;
    std::vector<Widget*> widgets;
    widgets.reserve(parts_.size());
    for (const Part& part : parts_) {
        std::unique_ptr<Widget> made = part.kind->make();
        Widget& widget = *made;
        widgets.push_back(&widget);
        widget.setName(part.name);
        widget.setSize({part.place.width, part.place.height});
        widget.setStick(part.across, part.up);
        for (const Setting& setting : part.settings) setting(widget);
        const Vec2 anchor{widget.anchor().x * part.place.width, widget.anchor().y * part.place.height};
        if (part.parent < 0) {
            widget.setPosition(anchor);
            tree = std::move(made);
        } else {
            Node& around = widgets[part.parent]->content();
            // Layouts count down from the top, positions up from the bottom. In a parent 960 high,
            // y = 20, a height of 100 and an anchor of 0.5 give 960 - 20 - 100 + 50 = 890.
            widget.setPosition(part.place.x + anchor.x,
                               around.size().height - part.place.y - part.place.height + anchor.y);
            around.add(std::move(made), part.z);
        }
    }
    // Children have higher numbers than their parents, so going backwards finishes the inner
    // widgets before those around them.
    for (size_t i = parts_.size(); i-- > 0;)
        if (parts_[i].kind->filled) parts_[i].kind->filled(*widgets[i]);
    // A layout that was drawn for the whole screen gets the height of the real one, also when that changes.
    if (parts_[0].place.height == designHeight) {
        tree->setSize({parts_[0].place.width, stage().height()});
        tree->setStick(parts_[0].across, Stick::Both);
    }
    return tree;
}

const Layout* Layouts::get(std::string_view name) {
    if (const auto found = layouts_.find(name); found != layouts_.end()) return found->second.get();
    const std::string path = "ui/" + std::string(name) + ".layout";
    const auto text = host::readFile(path);
    if (!text) host::fault("There is no layout ", path);
    // A missing file is kept as null, so it is reported only once. The pointer holds until
    // forget().
    return (layouts_[std::string(name)] = text ? std::make_unique<Layout>(*text, path) : nullptr).get();
}

std::unique_ptr<Widget> Layouts::build(std::string_view name) {
    const Layout* layout = get(name);
    return layout ? layout->build() : nullptr;
}

}  // namespace engine
