/*
 * Holds the table of the widgets that a layout may name and of the attributes they know. A reader
 * checks a value while the file is read, then notes it in the scope or the part, or adds a setting
 * that runs on each widget built later. If it returns false, Layout reports the expected text.
 * Values that depend on each other wait in the scope until a finish function joins them, so their
 * order in the line doesn't matter. Skins, types and colours are looked up while reading, so the
 * theme has to be filled before.
 */
#include "engine/LayoutKinds.h"

#include <algorithm>

#include "engine/Backdrop.h"
#include "engine/CheckBox.h"
#include "engine/Column.h"
#include "engine/DigitLabel.h"
#include "engine/FlipBook.h"
#include "engine/ImageView.h"
#include "engine/Label.h"
#include "engine/ListView.h"
#include "engine/Painting.h"
#include "engine/Panel.h"
#include "engine/ProgressBar.h"
#include "engine/Stage.h"
#include "engine/TextField.h"
#include "engine/Theme.h"

namespace engine {
namespace {

using Scope = LayoutScope;
using Attribute = LayoutAttribute;

// A label that is lower than this many times its letters holds one line of text.
constexpr float lowerThanTwoLines = 2.4f;
// The smallest part of their size that the letters of a label shrink to: 20 goes down to 12.
constexpr float leastShrink = 0.6f;

// --- values ---

std::optional<bool> toSwitch(const Word& value) {
    if (value.text == "yes") return true;
    if (value.text == "no") return false;
    return std::nullopt;
}

// Reads "right", "top" or "centre,bottom". What isn't named stays as it is.
template <class Side>
bool toSides(std::string_view text, Side& across, Side& up, std::array<Side, 3> acrossValues,
             std::array<Side, 3> upValues) {
    // Each round takes one word off the front. "centre,bottom" first sets across to
    // acrossValues[1], then up to upValues[0]. "centre" belongs to the one direction and "middle"
    // to the other, so a single word is enough to tell which is meant.
    constexpr std::string_view acrossNames[] = {"left", "centre", "right"},
                               upNames[] = {"bottom", "middle", "top"};
    while (!text.empty()) {
        const std::string_view word = text.substr(0, text.find(','));
        // The last word has no comma behind it, so without the min one character too many would be
        // removed.
        text.remove_prefix(std::min(text.size(), word.size() + 1));
        const auto a =
            std::find(std::begin(acrossNames), std::end(acrossNames), word) - std::begin(acrossNames);
        const auto u = std::find(std::begin(upNames), std::end(upNames), word) - std::begin(upNames);
        if (a < 3)
            across = acrossValues[a];
        else if (u < 3)
            up = upValues[u];
        else
            return false;
    }
    return true;
}

// Pictures of ui/ are named without folder and ending.
std::string toPicture(const std::string& name) {
    // "crown" becomes "ui/crown.png", while a name with a dot anywhere in it is taken as the whole
    // path.
    return name.find('.') == std::string::npos ? "ui/" + name + ".png" : name;
}

// A literal stands in quotes, anything else is a key.
std::string textOf(const Word& value) {
    // Runs when a widget is built, not when the file is read, so each build asks the function that
    // is set at that time.
    const auto& translate = stage().layouts().text;
    return value.quoted || !translate ? value.text : translate(value.text);
}

bool readColor(const Word& value, std::optional<Color>& color) {
    // An unknown name leaves color untouched. A known colour is copied here, so a later change of
    // the theme doesn't reach layouts that were already read.
    const Color* known = stage().theme().colors.find(value.text);
    if (known) color = *known;
    return known;
}

// --- what all widgets know ---

template <class T, void (T::*function)(bool)>
bool readSwitch(Scope& scope, const Word& value) {
    // The method is a template argument, so each pair of type and method becomes a plain function
    // that fits into the constant tables below.
    const auto on = toSwitch(value);
    if (on) scope.set<T>([on = *on](T& widget) { (widget.*function)(on); });
    return on.has_value();
}

template <class T, void (T::*function)(float)>
bool readNumber(Scope& scope, const Word& value) {
    const auto number = toNumber(value.text);
    if (number) scope.set<T>([number = *number](T& widget) { (widget.*function)(number); });
    return number.has_value();
}

template <class T, void (T::*function)(std::string_view)>
bool readPicture(Scope& scope, const Word& value) {
    // Accepts whatever name it gets; whether there is such a picture is not checked while the
    // layout is read.
    scope.set<T>([name = toPicture(value.text)](T& widget) { (widget.*function)(name); });
    return true;
}

bool readAnchor(Scope& scope, const Word& value) {
    float at[2];
    if (!toNumbers(value.text, at, 2)) return false;
    // Layout::build runs the settings before it works out the position, so the position already
    // allows for this anchor.
    scope.set<Widget>([at = Vec2{at[0], at[1]}](Widget& widget) { widget.setAnchor(at); });
    return true;
}

bool readZ(Scope& scope, const Word& value) {
    const auto number = toNumber(value.text);
    // Goes into the part and not into a setting, since build needs it at the moment it adds the
    // widget to its parent. A fraction is cut off: 2.7 gives 2.
    if (number) scope.part.z = static_cast<int>(*number);
    return number.has_value();
}

bool readHidden(Scope& scope, const Word& value) {
    const auto on = toSwitch(value);
    if (on) scope.set<Widget>([on = *on](Widget& widget) { widget.setVisible(!on); });
    return on.has_value();
}

bool readDisabled(Scope& scope, const Word& value) {
    const auto on = toSwitch(value);
    if (on)
        scope.set<Widget>([on = *on](Widget& widget) {
            widget.setEnabled(!on);
            widget.setBright(!on);
        });
    return on.has_value();
}

bool readOpacity(Scope& scope, const Word& value) {
    const auto number = toNumber(value.text);
    // The range is checked before the cast, which cuts off fractions: 127.9 becomes 127.
    if (!number || *number < 0 || *number > 255) return false;
    scope.set<Widget>([opacity = static_cast<int>(*number)](Widget& widget) { widget.setOpacity(opacity); });
    return true;
}

bool readScale(Scope& scope, const Word& value) {
    float scale[2];
    // Two numbers are tried first. If that fails, a single one counts for both directions:
    // scale=0.5 gives 0.5 and 0.5.
    if (!toNumbers(value.text, scale, 2)) {
        if (!toNumbers(value.text, scale, 1)) return false;
        scale[1] = scale[0];
    }
    scope.set<Widget>([scale = Vec2{scale[0], scale[1]}](Widget& widget) { widget.setScale(scale); });
    return true;
}

bool readStretch(Scope& scope, const Word& value) {
    // Changes only the direction that is named. stretch and stick write the same two fields, so
    // where both name a direction, the later word in the line wins.
    const bool both = value.text == "both";
    if (both || value.text == "width") scope.part.across = Stick::Both;
    if (both || value.text == "height") scope.part.up = Stick::Both;
    return both || value.text == "width" || value.text == "height";
}

bool readStick(Scope& scope, const Word& value) {
    return toSides<Stick>(value.text, scope.part.across, scope.part.up,
                          {Stick::Low, Stick::Middle, Stick::High}, {Stick::Low, Stick::Middle, Stick::High});
}

// Searched after the lists of a kind, so a kind can give one of these names a meaning of its own.
constexpr Attribute common[] = {
    {"anchor", "anchor=X,Y", readAnchor},
    {"z", "z=NUMBER", readZ},
    {"hidden", "hidden or hidden=no", readHidden},
    {"touch", "touch or touch=no", readSwitch<Widget, &Widget::setTouchable>},
    {"disabled", "disabled or disabled=no", readDisabled},
    {"clip", "clip or clip=no", readSwitch<Node, &Node::setClips>},
    {"opacity", "opacity=0 to 255", readOpacity},
    {"scale", "scale=FACTOR or scale=X,Y", readScale},
    {"rotation", "rotation=DEGREES", readNumber<Node, &Node::setRotation>},
    {"stretch", "stretch=width, height or both", readStretch},
    {"stick", "stick=left, centre, right, bottom, middle or top", readStick},
};

// --- skins, types and colours ---

template <class T>
bool readSkin(Scope& scope, const Word& value) {
    // The skin has to exist when the layout is read, but the widget gets only its name. If the
    // skin has a text colour, it replaces the inherited one in the part, and the lines inside this
    // widget start from it. scope.around still holds the colour from outside.
    const SkinType* skin = stage().theme().skins.find(value.text);
    if (!skin) return false;
    scope.hasSkin = true;
    scope.part.textColor = skin->text.value_or(scope.part.textColor);
    scope.set<T>([name = value.text](T& widget) { widget.setSkin(name); });
    return true;
}

bool readType(Scope& scope, const Word& value) {
    scope.type = value.text;
    return stage().theme().types.find(value.text);
}

// Only noted here and applied when the line is finished, so it wins over the colour of a type even
// if the type comes later in the line.
bool readTextColor(Scope& scope, const Word& value) { return readColor(value, scope.color); }

template <class T>
bool readText(Scope& scope, const Word& value) {
    // The whole word is kept, not just its text, because textOf needs to know whether it stood in
    // quotes.
    scope.set<T>([value](T& widget) { widget.setText(textOf(value)); });
    return true;
}

// --- panel and image ---

bool readFill(Scope& scope, const Word& value) {
    std::optional<Color> color;
    if (!readColor(value, color)) return false;
    scope.set<Panel>([color = *color](Panel& panel) { panel.setColor(color); });
    return true;
}

bool readTint(Scope& scope, const Word& value) {
    std::optional<Color> color;
    if (!readColor(value, color)) return false;
    scope.set<Widget>([color = *color](Widget& widget) { widget.setTint(color); });
    return true;
}

bool readInsets(Scope& scope, const Word& value) {
    float sides[4];
    if (!toNumbers(value.text, sides, 4)) return false;
    const Insets insets{sides[0], sides[1], sides[2], sides[3]};
    scope.set<ImageView>([insets](ImageView& image) { image.setInsets(insets); });
    return true;
}

constexpr Attribute panel[] = {
    {"skin", "a skin of the look", readSkin<Panel>},
    {"color", "a colour of the look", readFill},
};

constexpr Attribute column[] = {
    {"gap", "gap=NUMBER", readNumber<Column, &Column::setGap>},
    {"edge", "edge=NUMBER", readNumber<Column, &Column::setEdge>},
    {"most", "most=NUMBER", readNumber<Column, &Column::setMost>},
    {"bottom", "bottom or bottom=no", readSwitch<Column, &Column::setBottom>},
};

constexpr Attribute painting[] = {
    {"picture", "picture=NAME", readPicture<Painting, &Painting::setPicture>},
};

constexpr Attribute image[] = {
    {"skin", "a skin of the look", readSkin<ImageView>},
    {"picture", "picture=NAME", readPicture<ImageView, &ImageView::setPicture>},
    {"insets", "insets=TOP,RIGHT,BOTTOM,LEFT", readInsets},
    {"round", "round or round=no", readSwitch<ImageView, &ImageView::setRound>},
    {"fit", "fit or fit=no", readSwitch<ImageView, &ImageView::setKeepsShape>},
    {"color", "a colour of the look", readTint},
};

// --- label ---

bool readAlign(Scope& scope, const Word& value) {
    // Align counts from the top while the names count from the bottom, so the second list is
    // turned round: "bottom" gives End and "top" gives Start.
    return toSides<Align>(value.text, scope.across, scope.down, {Align::Start, Align::Middle, Align::End},
                          {Align::End, Align::Middle, Align::Start});
}

// A colour in the line beats that of the type, and the type's beats habit, which serves types
// without a colour. A text without a type counts as a "row"; if the look lacks that type, the
// defaults of TextStyle hold.
TextStyle styleOf(const Scope& scope, Color habit) {
    const TextType* type = stage().theme().types.find(scope.type.empty() ? "row" : scope.type);
    TextStyle style = type ? type->style : TextStyle{};
    if (!type || !type->colored) style.color = habit;
    if (scope.color) style.color = *scope.color;
    return style;
}

void finishLabel(Scope& scope) {
    const TextStyle style = styleOf(scope, scope.around);
    const float height = scope.part.place.height;
    // Letters of 22 put the limit at 52.8: a label 40 high keeps to one line, one 60 high wraps
    // between words. A height of 0 sets no limit, so the wrapping of the label then stays as it
    // was.
    const bool oneLine = height > 0 && height < style.size * lowerThanTwoLines;
    scope.set<Label>([style, height, oneLine, across = scope.across, down = scope.down](Label& label) {
        label.setStyle(style);
        label.setAlign(across, down);
        if (height > 0) label.setWrap(oneLine ? Wrap::OneLine : Wrap::WholeWords, leastShrink);
    });
}

// A lone word that is neither a type nor an attribute ends up at align. That is why its expected
// text speaks of types too: a mistyped type is reported with it.
constexpr Attribute label[] = {
    {"text", "text=KEY or text=\"…\"", readText<Label>},
    {"type", "a type of the look", readType},
    {"color", "a colour of the look", readTextColor},
    {"align", "left, centre, right, top, middle, bottom or a type of the look", readAlign},
};

// readAlign serves several kinds. A backdrop uses only the vertical side of what it read, digits
// and text fields only the horizontal one.
void finishBackdrop(Scope& scope) {
    scope.set<Backdrop>([down = scope.down](Backdrop& backdrop) { backdrop.setShown(down); });
}

constexpr Attribute backdrop[] = {
    {"picture", "picture=NAME", readPicture<Backdrop, &Backdrop::setPicture>},
    {"align", "top, middle or bottom", readAlign},
};

void finishDigits(Scope& scope) {
    scope.set<DigitLabel>([across = scope.across](DigitLabel& label) { label.setAlign(across); });
}

constexpr Attribute digits[] = {
    {"picture", "picture=NAME", readPicture<DigitLabel, &DigitLabel::setPicture>},
    {"text", "text=\"…\"", readText<DigitLabel>},
    {"align", "left, centre or right", readAlign},
};

// --- text field ---

bool readContent(Scope& scope, const Word& value) {
    using Content = TextField::Content;
    constexpr std::pair<std::string_view, Content> contents[] = {{"line", Content::Line},
                                                                 {"lines", Content::Lines},
                                                                 {"word", Content::Word},
                                                                 {"hidden", Content::Hidden},
                                                                 {"number", Content::Number}};
    // The value is copied into the setting, which lives on in the layout after this function has
    // returned.
    for (const auto& [name, content] : contents)
        if (name == value.text) {
            scope.set<TextField>([content = content](TextField& field) { field.setContent(content); });
            return true;
        }
    return false;
}

// Serves two limits of a text field, which differ only in the method that takes them. Numbers
// below 1 are refused before the cast, since a negative one has no valid size_t; 12.9 becomes 12.
template <void (TextField::*setMost)(size_t)>
bool readMost(Scope& scope, const Word& value) {
    const auto number = toNumber(value.text);
    if (!number || *number < 1) return false;
    scope.set<TextField>([most = static_cast<size_t>(*number)](TextField& field) { (field.*setMost)(most); });
    return true;
}

bool readHint(Scope& scope, const Word& value) {
    scope.set<TextField>([value](TextField& field) { field.setPlaceholder(textOf(value)); });
    return true;
}

// A label takes the colour of what it lies on, but the text of a field lies on the field itself.
// So this passes part.textColor, which readSkin may have changed, and not around.
void finishInput(Scope& scope) {
    scope.set<TextField>(
        [style = styleOf(scope, scope.part.textColor), across = scope.across](TextField& field) {
            field.setStyle(style);
            field.setAlign(across);
        });
}

constexpr Attribute input[] = {
    {"skin", "a skin of the look", readSkin<TextField>},
    {"content", "content=line, lines, word, hidden or number", readContent},
    {"most", "most=CHARACTERS", readMost<&TextField::setMaxLength>},
    {"letters", "letters=LETTERS", readMost<&TextField::setMaxLetters>},
    {"hint", "hint=KEY or hint=\"…\"", readHint},
    {"text", "text=KEY or text=\"…\"", readText<TextField>},
    {"align", "left, centre or right", readAlign},
    {"type", "a type of the look", readType},
    {"color", "a colour of the look", readTextColor},
};

// --- buttons ---

bool readPictures(Scope& scope, const Word& value) {
    std::string names[3];
    std::string_view rest = value.text;
    // A name may be left out: "a,,b" gives "ui/a.png", an empty name and "ui/b.png". Names missing
    // at the end are empty as well.
    for (std::string& name : names) {
        const std::string_view word = rest.substr(0, rest.find(','));
        rest.remove_prefix(std::min(rest.size(), word.size() + 1));
        if (!word.empty()) name = toPicture(std::string(word));
    }
    scope.hasSkin = true;
    scope.set<Button>([=](Button& button) { button.setPictures(names[0], names[1], names[2]); });
    // A fourth name is still in rest here, which makes Layout report the word.
    return rest.empty();
}

void finishButton(Scope& scope) {
    // A colour in the line always counts. Without one, a button with a skin or pictures gets no
    // colour from here, and a plain one takes that of the texts around it. The ?: applies to the
    // whole "color or hasSkin", not to hasSkin alone.
    const std::optional<Color> color = scope.color || scope.hasSkin ? scope.color : scope.around;
    if (color) scope.set<Button>([color](Button& button) { button.setTextColor(color); });
    if (!scope.type.empty()) scope.set<Button>([type = scope.type](Button& button) { button.setType(type); });
}

// There is no align in this list, so an unknown lone word is reported as something that the kind
// doesn't have.
constexpr Attribute button[] = {
    {"skin", "a skin of the look", readSkin<Button>},
    {"picture", "picture=NORMAL,PRESSED,DISABLED", readPictures},
    {"icon", "icon=NAME", readPicture<Button, &Button::setIcon>},
    {"above", "above or above=no", readSwitch<Button, &Button::setIconAbove>},
    {"lift", "lift=NUMBER", readNumber<Button, &Button::setLift>},
    {"text", "text=KEY or text=\"…\"", readText<Button>},
    {"type", "a type of the look", readType},
    {"color", "a colour of the look", readTextColor},
};

bool readSelectedSkin(Scope& scope, const Word& value) {
    // Checks the skin as readSkin does but leaves hasSkin and the text colour alone, so these
    // depend on the normal skin only.
    if (!stage().theme().skins.find(value.text)) return false;
    scope.set<CheckBox>([name = value.text](CheckBox& box) { box.setSelectedSkin(name); });
    return true;
}

// Only what a check box has beyond a button. Its row in kinds names the list of the button as the
// second one and shares finishButton.
constexpr Attribute checkBox[] = {
    {"on", "a skin of the look", readSelectedSkin},
    {"tick", "tick=NAME", readPicture<CheckBox, &CheckBox::setTick>},
    {"selected", "selected or selected=no", readSwitch<CheckBox, &CheckBox::setSelected>},
};

// --- bars ---

bool readFillSkin(Scope& scope, const Word& value) {
    if (!stage().theme().skins.find(value.text)) return false;
    scope.set<ProgressBar>([name = value.text](ProgressBar& bar) { bar.setFill(name); });
    return true;
}

bool readFillColor(Scope& scope, const Word& value) {
    std::optional<Color> color;
    if (!readColor(value, color)) return false;
    scope.set<ProgressBar>([color = *color](ProgressBar& bar) { bar.setFillColor(color); });
    return true;
}

// Used for the slider too. The settings act on a ProgressBar, so a Slider has to remain one.
constexpr Attribute bar[] = {
    {"skin", "a skin of the look", readSkin<ProgressBar>},
    {"fill", "a skin of the look", readFillSkin},
    {"color", "a colour of the look", readFillColor},
    {"percent", "percent=0 to 100", readNumber<ProgressBar, &ProgressBar::setPercent>},
};

// --- what scrolls ---

bool readDirection(Scope& scope, const Word& value) {
    using Direction = ScrollView::Direction;
    constexpr std::pair<std::string_view, Direction> directions[] = {{"down", Direction::Vertical},
                                                                     {"across", Direction::Horizontal},
                                                                     {"both", Direction::Both},
                                                                     {"no", Direction::None}};
    for (const auto& [name, direction] : directions)
        if (name == value.text) {
            scope.set<ScrollView>(
                [direction = direction](ScrollView& view) { view.setDirection(direction); });
            return true;
        }
    return false;
}

bool readInner(Scope& scope, const Word& value) {
    float size[2];
    if (!toNumbers(value.text, size, 2)) return false;
    scope.set<ScrollView>([size = Size{size[0], size[1]}](ScrollView& view) { view.setContentSize(size); });
    return true;
}

// Called when the children are in. Content just as large as the view counts as not set, and only
// then is it fitted; a view of 300 by 400 with inner=300,900 keeps its 900. The cast is unchecked,
// so only kinds that make a ScrollView may name this function.
void fitContent(Widget& widget) {
    auto& view = static_cast<ScrollView&>(widget);
    if (view.contentSize() == view.size()) view.fitContent();
}

constexpr Attribute scroll[] = {
    {"skin", "a skin of the look", readSkin<Panel>},
    {"scroll", "scroll=down, across, both or no", readDirection},
    {"inner", "inner=WIDTH,HEIGHT", readInner},
    {"bounce", "bounce or bounce=no", readSwitch<ScrollView, &ScrollView::setBounces>},
    {"bar", "bar or bar=no", readSwitch<ScrollView, &ScrollView::setBar>},
};

// Used for pages too, so a PageView has to be a ListView. Both rows take scroll as their second
// list but leave out fitContent.
constexpr Attribute list[] = {
    {"gap", "gap=NUMBER", readNumber<ListView, &ListView::setGap>},
};

// --- flip book ---

constexpr Attribute flipBook[] = {
    {"hold", "hold=STEPS", readNumber<FlipBook, &FlipBook::setHold>},
    {"rounds", "rounds=NUMBER", readNumber<FlipBook, &FlipBook::setRounds>},
    {"rest", "rest=STEPS", readNumber<FlipBook, &FlipBook::setRest>},
};

template <class T>
std::unique_ptr<Widget> make() {
    return std::make_unique<T>();
}

// Each row gives the name, the maker, the kind's own attributes, those it borrows, then finish and
// filled. Borrowed settings act on the type they were written for, so a column has to be a Panel
// and a check box a Button. Names must differ, as the search stops at the first match.
constexpr LayoutKind kinds[] = {
    {"panel", make<Panel>, panel},
    {"column", make<Column>, column, panel, nullptr,
     [](Widget& widget) { static_cast<Column&>(widget).begin(); }},
    {"painting", make<Painting>, painting},
    {"backdrop", make<Backdrop>, backdrop, {}, finishBackdrop},
    {"image", make<ImageView>, image},
    {"label", make<Label>, label, {}, finishLabel},
    {"digits", make<DigitLabel>, digits, {}, finishDigits},
    {"input", make<TextField>, input, {}, finishInput},
    {"button", make<Button>, button, {}, finishButton},
    {"checkbox", make<CheckBox>, checkBox, button, finishButton},
    {"progress", make<ProgressBar>, bar},
    {"slider", make<Slider>, bar},
    {"scroll", make<ScrollView>, scroll, {}, nullptr, fitContent},
    {"list", make<ListView>, list, scroll},
    {"pages", make<PageView>, list, scroll},
    {"flipbook", make<FlipBook>, flipBook},
};

const Attribute* findIn(std::span<const Attribute> attributes, std::string_view name) {
    const auto found = std::find_if(attributes.begin(), attributes.end(),
                                    [&](const Attribute& attribute) { return attribute.name == name; });
    // Points into the constant tables above, which last as long as the program, so the result may
    // be kept.
    return found == attributes.end() ? nullptr : &*found;
}

}  // namespace

// For a list, "gap" is in its own attributes, "bounce" in the borrowed ones and "z" in the common
// ones. The first match wins, and a kind that borrows nothing has an empty span in second place.
const LayoutAttribute* LayoutKind::attribute(std::string_view name) const {
    for (const auto known : {attributes, more, std::span<const Attribute>(common)})
        if (const Attribute* attribute = findIn(known, name)) return attribute;
    return nullptr;
}

const LayoutKind* findLayoutKind(std::string_view name) {
    const auto found = std::find_if(std::begin(kinds), std::end(kinds),
                                    [&](const LayoutKind& kind) { return kind.name == name; });
    return found == std::end(kinds) ? nullptr : found;
}

std::string layoutKindNames() {
    std::string names;
    for (const LayoutKind& kind : kinds) {
        // The last row is known by its address and gets " or " before it, the others a comma, so
        // the names end in "pages or flipbook".
        if (!names.empty()) names += &kind == std::end(kinds) - 1 ? " or " : ", ";
        names += kind.name;
    }
    return names;
}

}  // namespace engine
