/*
 * Builds gallery pages that show controls, a long list, texts, icons and basic shapes with fixed
 * sample values. Every page first calls AddWindow, which sets up the canvas and the framed window,
 * and then fills the body it returns with stacks and rows. No handlers are attached to the
 * controls, so the pages show looks and layout rather than effects. Some layouts depend on numbers
 * that must agree with each other, such as column widths and margins.
 */
#include "gallery/InterfacePages.h"

#include "core/text/Format.h"
#include "platform/ui/Build.h"

namespace gallery {

using namespace platform;

// Sets the header's height, the position of the line below it and the start of the body, so these
// move together.
constexpr float HeaderHeight = 76;

// The backdrop goes onto the canvas before the window, which lies in front of it. The side margin
// of 28 is the same for header, line and body, so their edges align; the body starts 20 below the
// line.
Rectangle& AddWindow(Host& host, std::string_view title, std::string_view icon) {
    Rectangle& canvas = AddCanvas(host.Tree(), host.Interface());
    AddBackdrop(canvas);
    Rectangle& window = AddPanel(canvas, Placement::Fill(28));
    Rectangle& header = AddRectangle(window, "Header", Placement::Top(HeaderHeight, 28));
    AddImage(header, Placement::At({0, 0.5f}, {38, 38}), Sprite::Symbol(icon), Style::Accent);
    AddText(header, Placement::Inside(54, 0, 0, 0), Plain(title), TextOf(Style::Heading));
    AddImage(window, Placement::Top(1, 28, HeaderHeight), Sprite::Plain(), Style::Edge);
    return AddRectangle(window, "Body", Placement::Inside(28, HeaderHeight + 20, 28, 24));
}

namespace {

/// Adds a row with a caption. Returns the area for the control next to it.
Rectangle& AddRow(Stack& column, std::string_view caption) {
    Rectangle& row = AddRectangle(column, caption, Placement::Middle({0, Style::ControlHeight}));
    // Caption and control split the row at 42 percent of its width: in a row 1000 wide, the
    // control gets the right-hand 580. Keep both numbers equal, or the two overlap or leave a gap.
    AddText(row, Placement::Part({0, 0}, {0.42f, 1}), Plain(caption), {.size = Style::Body});
    return AddRectangle(row, "Control", Placement::Part({0.42f, 0}, {1, 1}));
}

void AddProfile(Parent parent, const Placement& placement) {
    Rectangle& card = AddRectangle(parent, "Profile", placement);
    card.Object().Add<Plate>(Style::Sunken, Style::Edge);
    Stack& column = AddStack(card, Placement::Fill(), Direction::Down, 14, 22);
    // The column is meant to fill the card from top to bottom, so its height must not follow its
    // content.
    column.Object().Get<Rectangle>().fitsContentHeight = false;

    Rectangle& portrait = AddRectangle(column, "Portrait", Placement::Middle({0, 150}));
    // A corner radius of half the size turns the square into a circle; the ring below does the
    // same with 73 and 146, which puts it 7 outside the portrait.
    AddImage(portrait, Placement::Middle({132, 132}), Sprite::Round(66), {Style::Raised, Style::Panel});
    Image& level = AddImage(portrait, Placement::Middle({146, 146}), Sprite::Line(73, 5), Style::Accent);
    // The ring covers 68 percent of a full turn, about 245 degrees.
    level.fill = {Fill::From::Clockwise, 0.68f};
    AddImage(portrait, Placement::Middle({84, 84}), Sprite::Symbol("helmet"), Style::TextColor);
    AddLabel(column, Plain("Level <color=yellow>17</color>"), WithMarkup(TextOf(Style::Body, Align::Middle)));

    AddInputField(column, Placement::Middle({0, Style::ControlHeight}), Plain("Your name"));
    struct Stat {
        const char* icon;
        Color color;
        float amount;
    };
    for (const Stat& stat :
         {Stat{"heart", Style::Good, 0.84f}, {"shield", Style::Armour, 0.5f}, {"bolt", Style::Energy, 0.3f}}) {
        Rectangle& row = AddRectangle(column, stat.icon, Placement::Middle({0, 24}));
        AddImage(row, Placement::At({0, 0.5f}, {24, 24}), Sprite::Symbol(stat.icon), stat.color);
        // The bar starts 12 to the right of the 24 wide icon, and the margins of 5 leave it 14 of
        // the row's 24 in height.
        AddBar(row, Placement::Inside(36, 5, 0, 5), stat.color, stat.amount);
    }
}

} // namespace

void BuildControls(Host& host) {
    Rectangle& body = AddWindow(host, "Settings", "settings");

    Stack& tabs = AddWideRow(body, Placement::Top(48), 0);
    // The group sits on the row that holds the tabs, so they belong together as one choice.
    tabs.Object().Add<ToggleGroup>();
    for (const char* name : {"Game", "Controls", "Picture", "Sound"}) {
        Toggle& tab = AddTab(tabs, Placement::Middle({0, 48}), Plain(name));
        // Equal growth shares the width of the row evenly among the tabs.
        tab.Area().growth = 1;
        // The string_view makes this compare characters; two plain pointers would be compared by
        // address.
        tab.SetOn(name == std::string_view("Controls"));
    }

    // Anchored along the body's right edge, 320 wide and 64 less high than the body, then moved
    // down by 32. In a body 600 high it covers 64 to 600 from the top, which leaves 16 below the
    // tabs.
    AddProfile(body, {{1, 0}, {1, 1}, {1, 0.5f}, {0, -32}, {320, -64}});
    // The right margin of 350 is the profile's width of 320 plus a gap of 30, so change both
    // together.
    Rectangle& left = AddRectangle(body, "Choices", Placement::Inside(0, 66, 350, 0));
    Stack& rows = AddStack(left, Placement::Top(0), Direction::Down, 10);
    AddSlider(AddRow(rows, "Sensitivity"), Placement::Fill(), 0, 100, 62);
    AddSlider(AddRow(rows, "Aiming"), Placement::Fill(), 0, 100, 35);
    AddDropDown(AddRow(rows, "Fire button"), Placement::Fill(),
                {Plain("Both sides"), Plain("Left"), Plain("Right"), Plain("When aiming")});
    AddDropDown(AddRow(rows, "Language"), Placement::Fill(),
                {Plain("English"), Plain("Deutsch"), Plain("Français"), Plain("Русский")}, 3);
    AddSwitch(rows, Placement::Middle({0, 44}), Plain("Aim assist")).SetOn(true);
    AddSwitch(rows, Placement::Middle({0, 44}), Plain("Vibration"));

    Stack& buttons = AddWideRow(left, Placement::Bottom(Style::ControlHeight), 14);
    // Returns the button so that a caller can adjust it further, as is done for "Undo", which is
    // shown disabled.
    const auto add = [&](const char* caption, const char* icon, ButtonKind kind) -> Button& {
        Button& button = AddButton(buttons, Placement::Middle({0, Style::ControlHeight}), Plain(caption), icon, kind);
        button.Area().growth = 1;
        return button;
    };
    add("Save", "check", ButtonKind::Main);
    add("Undo", "undo", ButtonKind::Plain).isInteractable = false;
    add("Reset", "close", ButtonKind::Danger);
}

void BuildList(Host& host) {
    // The sample numbers below fall with each row and are still positive in the last one: 940 -
    // 299 * 3 = 43 and 18400 - 299 * 61 = 161. From 303 rows on, the points would turn negative.
    constexpr int Count = 300;
    Rectangle& body = AddWindow(host, "Season ranking", "trophy");
    ScrollView& scroll = AddScrollView(body, Placement::Fill(), Direction::Down, 6);
    const char* const names[] = {"Ada", "Boris", "Chiara", "Dmitri", "Elif", "Farid", "Greta", "Hugo", "Ines", "Jun"};
    for (int i = 0; i < Count; ++i) {
        // Entries go into the scroll view's content, not into the view itself. All 300 are created
        // at once.
        Rectangle& row = AddRectangle(*scroll.content, "Entry", Placement::Middle({0, 56}));
        row.Object().Add<Plate>(i % 2 ? Style::Faded(Style::Raised, 0.55f) : Style::Raised);
        AddText(row, Placement::Left(70, 0, 18), Plain(std::to_string(i + 1)), TextOf(Style::Body),
                i < 3 ? Style::Accent : Style::FaintTextColor);
        AddImage(row, Placement::At({0, 0.5f}, {32, 32}, {84, 0}), Sprite::Symbol(i < 3 ? "crown" : "player"),
                 i < 3 ? Style::Accent : Style::FaintTextColor);
        // The right margin of 320 keeps the name clear of the two number columns: the wins end 170
        // from the edge and are 150 wide. In the number, % binds before +, so it stays between 100
        // and 999; row 25 gives 925 % 900 + 100 = 125 and the name "Farid".
        AddText(row, Placement::Inside(134, 0, 320, 0),
                Plain(core::Format("{0} {1}", names[i % 10], 100 + i * 37 % 900)), TextOf(Style::Body));
        AddText(row, Placement::Right(150, 0, 170), Plain(core::Format("{0} <color=grey>wins</color>", 940 - i * 3)),
                WithMarkup(TextOf(Style::Body, Align::End)));
        // This column spans 24 to 154 from the right edge, which leaves 16 before the wins column
        // begins at 170.
        AddText(row, Placement::Right(130, 0, 24), Plain(core::Format("<color=#5CD67F>{0}</color>", 18400 - i * 61)),
                WithMarkup(TextOf(Style::Body, Align::End)));
    }
}

void BuildTexts(Host& host) {
    Rectangle& body = AddWindow(host, "Texts", "info");
    Stack& left = AddStack(AddRectangle(body, "Left", Placement::Part({0, 0}, {0.5f, 1}, 10)), Placement::Top(0),
                           Direction::Down, 8);
    AddLabel(left, Plain("Last one standing"), TextOf(Style::Title));
    AddLabel(left, Plain("Two teams, one flag"), TextOf(Style::Heading));
    // This line and the next contain Cyrillic, accented letters and symbols, which show whether
    // the font covers them.
    AddLabel(left, Plain("Команда победила за 3 минуты"), TextOf(Style::Body));
    AddLabel(left, Plain("Größe, façade, żółw, 100 %, №, €"), TextOf(Style::Body));
    AddLabel(left, Plain("Small print for those who look closely"), TextOf(Style::Small), Style::FaintTextColor);
    // The tags take effect only because the style is wrapped in WithMarkup.
    AddLabel(left, Plain("<b>Rifle</b> <color=yellow>9</color>/10 <size=80%><color=#5CD67F>+12 damage</color></size>"),
             WithMarkup(TextOf(Style::Body)));
    // The style has no markup here, so the angle brackets must appear on screen as they are.
    AddLabel(left, Plain("Neither a name like <Ada> nor 3 < 4 is markup"), TextOf(Style::Body));

    Rectangle& right = AddRectangle(body, "Right", Placement::Part({0.5f, 0}, {1, 1}, 10));
    Stack& boxes = AddStack(right, Placement::Top(0), Direction::Down, 12);
    // The same paragraph appears once per alignment, so the boxes can be compared directly.
    for (const Align align : {Align::Start, Align::Middle, Align::End}) {
        Stack& box = AddStack(boxes, Placement::Top(0), Direction::Down, 0, 16);
        box.Object().Add<Plate>(Style::Sunken, Style::Edge);
        TextStyle style = TextOf(Style::Body, align);
        // Wrapping is switched on so that the long paragraph breaks into lines within its box; the
        // single line at the bottom of the page goes without it and gets cut off.
        style.wraps = true;
        AddLabel(
            box,
            Plain("Hold the point until the timer ends. Whoever stands in the ring alone takes it; two teams in it "
                  "block each other."),
            style);
    }
    AddText(right, Placement::Bottom(40), Plain("A line that is much too long for the space available ends in dots"),
            TextOf(Style::Body), Style::FaintTextColor);
}

void BuildIcons(Host& host) {
    Rectangle& body = AddWindow(host, "Icons", "crosshair");
    ScrollView& scroll = AddScrollView(body, Placement::Fill(), Direction::Down);
    Stack& grid = AddWideRow(*scroll.content, Placement::Top(0), 10);
    // The height must follow the content here, because wrapping adds lines and the scroll view
    // needs the full height to scroll through. Without wrapping, all icons would share one line.
    grid.Object().Get<Rectangle>().fitsContentHeight = true;
    grid.wraps = true;
    // The page takes its names from the icon set, so an added icon appears here without a change.
    for (const std::string_view name : Icon::Names()) {
        Rectangle& cell = AddRectangle(grid, name, Placement::Middle({106, 98}));
        cell.Object().Add<Plate>(Style::Raised, Style::Edge);
        // Icon and name share a cell 98 high: the icon takes 12 to 60 from the top, the name 66 to
        // 92.
        AddImage(cell, Placement::At({0.5f, 1}, {48, 48}, {0, -12}), Sprite::Symbol(name), Style::TextColor);
        AddText(cell, Placement::Bottom(26, 4, 6), Plain(name), TextOf(Style::Small, Align::Middle),
                Style::FaintTextColor);
    }
}

void BuildShapes(Host& host) {
    Rectangle& body = AddWindow(host, "Shapes", "shield");
    Stack& rows = AddStack(body, Placement::Top(0), Direction::Down, 22);
    const auto addRow = [&]() -> Stack& {
        Stack& row = AddWideRow(rows, Placement::Middle({0, 116}), 22);
        // Cells keep their own size instead of being stretched across the row.
        row.fillsAcross = false;
        return row;
    };
    const Placement cell = Placement::Middle({116, 116});

    Stack& kinds = addRow();
    // Shapes with a radius of 58 come out as full circles, since the cells measure 116; those with
    // 16 only get rounded corners.
    for (const Sprite& sprite : {Sprite::Plain(), Sprite::Round(16), Sprite::Round(58), Sprite::Line(16, 3),
                                 Sprite::Line(58, 10), Sprite::Soft(16, 12), Sprite::Symbol("skull")}) {
        AddImage(kinds, cell, sprite, {Style::Accent, Style::Bad});
    }

    Stack& turning = addRow();
    for (const float amount : {0.1f, 0.25f, 0.4f, 0.5f, 0.65f, 0.8f, 1.0f}) {
        AddImage(turning, cell, Sprite::Line(58, 14), Style::Armour).fill = {Fill::From::Clockwise, amount};
    }

    Stack& sides = addRow();
    for (const Fill& fill : {Fill{Fill::From::Left, 0.3f},
                             {Fill::From::Right, 0.3f},
                             {Fill::From::Bottom, 0.6f},
                             {Fill::From::Top, 0.6f},
                             {Fill::From::Clockwise, 0.3f},
                             {Fill::From::Clockwise, 0.7f}}) {
        AddImage(sides, cell, Sprite::Symbol("grenade"), Style::Faded(Style::FaintTextColor, 0.3f));
        // The coloured image becomes a child of the faint one just added, which is the row's last
        // child, and covers it exactly. The faint part that stays visible shows what the fill
        // leaves out. Nothing may be added to the row between these two calls.
        Image& seen =
            AddImage(*sides.Object().Children().back(), Placement::Fill(), Sprite::Symbol("grenade"), Style::Good);
        seen.fill = fill;
    }

    Stack& groups = addRow();
    for (const float turn : {0.0f, 0.2f, 0.6f, 1.2f}) {
        Rectangle& plate = AddPanel(groups, cell);
        // Only the unturned plate clips. The medal, 90 wide and moved by 30, reaches 75 from the
        // centre while the plate ends at 58, so the difference to the other plates is visible.
        plate.clips = turn == 0;
        // The angles are in radians and also set the opacity: 0, 0.2, 0.6 and 1.2 give 1, 0.9, 0.7
        // and 0.4.
        plate.alpha = 1 - turn / 2;
        plate.Object().SetLocalRotation(btQuaternion(btVector3(0, 0, 1), turn));
        AddImage(plate, Placement::Middle({90, 90}, {30, 20}), Sprite::Symbol("medal"), Style::Accent);
        AddText(plate, Placement::Bottom(30), Plain("Turned"), TextOf(Style::Body, Align::Middle));
    }
}

} // namespace gallery
