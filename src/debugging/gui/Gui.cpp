/*
 * Lays out debug widgets on top of ImGui. Begin starts a frame and resets the counters; then
 * Window, Row, Column, Box and Scroll push a level on _levels and return a Group whose destructor
 * pops it. Widgets call Place before drawing, which uses the top level to decide whether they
 * continue a row. Labels, buttons, toggles and fields end with Note, which records their text and
 * middle so that Find can locate them. Groups must close in the reverse order of opening, as
 * ImGui's own stacks require.
 */
#include "debugging/gui/Gui.h"

#include <imgui.h>
#include <imgui_stdlib.h>

#include <charconv>
#include <cmath>

namespace debugging {

namespace Style = platform::Style;
using platform::Color;
using platform::Vector2;

namespace {

ImVec4 ToImGui(const Color& color) {
    return {color.r, color.g, color.b, color.a};
}

/// Calls `call` for each run of text that is entirely bold or entirely regular.
template <class F>
void ForEachRun(std::string_view text, F&& call) {
    constexpr std::string_view Tags[] = {"<b>", "</b>"};
    bool isBold = false;
    while (!text.empty()) {
        // Looks for the tag that would end the current run: the opening one in regular text, the
        // closing one in bold. If it is missing, the run extends to the end of the text.
        const size_t end = std::min(text.find(Tags[isBold]), text.size());
        if (end > 0) {
            call(text.substr(0, end), isBold);
        }
        if (end == text.size()) {
            return;
        }
        text.remove_prefix(end + Tags[isBold].size());
        isBold = !isBold;
    }
}

float WidthOf(ImFont* font, std::string_view text) {
    return font->CalcTextSizeA(ImGui::GetFontSize(), FLT_MAX, 0, text.data(), text.data() + text.size()).x;
}

std::optional<int32_t> ReadInteger(std::string_view text) {
    using Limits = std::numeric_limits<int32_t>;
    // A wider type than the result lets numbers just outside int32_t be clamped: 3000000000
    // becomes 2147483647.
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Rejects empty text and trailing characters, such as 12a. Numbers too large even for int64_t
    // pass, since from_chars still moves end past their digits.
    if (error == std::errc::invalid_argument || end != text.data() + text.size()) {
        return {};
    }
    if (error == std::errc::result_out_of_range) {
        return text.front() == '-' ? Limits::min() : Limits::max();
    }
    return static_cast<int32_t>(std::clamp<int64_t>(number, Limits::min(), Limits::max()));
}

} // namespace

Gui::Group::~Group() {
    // Runs when the Group goes out of scope, so callers must keep it in a variable: an unnamed one
    // would close before its contents are drawn.
    _gui.End(_kind);
}

void Gui::Begin(float scale, void* boldFont) {
    _levels.clear();
    _windows.clear();
    // Entries of _captions stay allocated; the count alone says which are valid in this frame.
    _captionCount = 0;
    _keeperCount = 0;
    _scale = scale;
    _boldFont = boldFont;
}

void Gui::Place() {
    if (_levels.empty()) {
        return;
    }
    Level& level = _levels.back();
    // ImGui starts a new line for each item, so in a row all but the first are pulled back beside
    // the previous one.
    if (level.isRow && !level.isFirst) {
        ImGui::SameLine();
    }
    level.isFirst = false;
}

void Gui::Open(bool isRow, float width) {
    _levels.push_back({isRow, true, width});
}

void Gui::End(Group::Kind kind) {
    using enum Group::Kind;
    switch (kind) {
    case Tint:
        // Tint and Disabled pushed no level, so they return before pop_back.
        ImGui::PopStyleColor();
        return;
    case Disabled:
        ImGui::EndDisabled();
        return;
    case Window: {
        // Position and size belong to the current window, so they are read before ImGui::End.
        const ImVec2 min = ImGui::GetWindowPos();
        const ImVec2 size = ImGui::GetWindowSize();
        _windows.push_back({{min.x, min.y}, {min.x + size.x, min.y + size.y}});
        ImGui::End();
        break;
    }
    case Scroll:
        ImGui::EndChild();
        break;
    case Box: {
        ImGui::EndGroup();
        // After EndGroup the whole group is the last item, so this is its rectangle. The frame is
        // at least as wide as the level.
        const ImVec2 min = ImGui::GetItemRectMin();
        const ImVec2 max{std::max(ImGui::GetItemRectMax().x, min.x + _levels.back().width), ImGui::GetItemRectMax().y};
        const float gap = Pixels(2);
        ImGui::GetWindowDrawList()->AddRect({min.x - gap, min.y - gap}, {max.x + gap, max.y + gap},
                                            ImGui::GetColorU32(ImGuiCol_Border), Pixels(2));
        break;
    }
    case Row:
    case Column:
        ImGui::EndGroup();
        break;
    }
    _levels.pop_back();
}

Gui::Group Gui::Window(const std::string& name, Vector2 upperLeft, Vector2 maxSize, bool scrollsSideways) {
    ImGui::SetNextWindowPos({Pixels(upperLeft.x), Pixels(upperLeft.y)});
    ImGui::SetNextWindowSizeConstraints({0, 0}, {Pixels(maxSize.x), Pixels(maxSize.y)});
    ImGui::Begin(name.c_str(), nullptr,
                 ImGuiWindowFlags_NoTitleBar | ImGuiWindowFlags_NoResize | ImGuiWindowFlags_AlwaysAutoResize |
                     ImGuiWindowFlags_NoCollapse | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoSavedSettings |
                     ImGuiWindowFlags_NoBringToFrontOnFocus |
                     (scrollsSideways ? ImGuiWindowFlags_HorizontalScrollbar : 0));
    // Numbering starts again in each window, so the ids of fields, sliders and scroll areas don't
    // depend on what other windows contain.
    _keeperCount = 0;
    _firstCaption = _captionCount;
    Open(false, 0);
    return {*this, Group::Kind::Window};
}

Gui::Group Gui::Row() {
    Place();
    ImGui::BeginGroup();
    Open(true, 0);
    return {*this, Group::Kind::Row};
}

Gui::Group Gui::Column(float width) {
    Place();
    ImGui::BeginGroup();
    const ImVec2 corner = ImGui::GetCursorPos();
    ImGui::Dummy({Pixels(width), 0}); // so that the column's width doesn't change with its contents
    ImGui::SetCursorPos(corner);
    Open(false, Pixels(width));
    return {*this, Group::Kind::Column};
}

Gui::Group Gui::Box(float width) {
    Place();
    ImGui::BeginGroup();
    Open(false, std::min(Pixels(width), ImGui::GetContentRegionAvail().x));
    return {*this, Group::Kind::Box};
}

Gui::Group Gui::Scroll(float width, float height) {
    Place();
    const float room = ImGui::GetContentRegionAvail().x;
    // ImGui keeps the scroll position under this id, so it must be the same in each frame; a field
    // or slider added earlier in the window shifts it.
    ImGui::BeginChild(static_cast<ImGuiID>(++_keeperCount), {std::min(Pixels(width), room), Pixels(height)}, false,
                      ImGuiWindowFlags_HorizontalScrollbar);
    Open(false, ImGui::GetContentRegionAvail().x);
    return {*this, Group::Kind::Scroll};
}

Gui::Group Gui::Tint(const Color& color) {
    ImGui::PushStyleColor(ImGuiCol_Button, ToImGui(color));
    return {*this, Group::Kind::Tint};
}

Gui::Group Gui::Disabled(bool isDisabled) {
    ImGui::BeginDisabled(isDisabled);
    return {*this, Group::Kind::Disabled};
}

void Gui::Note(std::string_view caption) {
    // Reads the last item, so Note must follow directly after the item it describes.
    const ImVec2 min = ImGui::GetItemRectMin();
    const ImVec2 max = ImGui::GetItemRectMax();
    if (_captionCount == _captions.size()) {
        _captions.emplace_back();
    }
    Caption& entry = _captions[_captionCount++];
    entry.text = caption;
    entry.middle = {(min.x + max.x) / 2, (min.y + max.y) / 2};
}

std::optional<Vector2> Gui::Find(std::string_view caption) const {
    // Searches backwards, so among equal captions the one drawn last wins.
    for (size_t i = _captionCount; i-- > 0;) {
        if (_captions[i].text == caption) {
            return _captions[i].middle;
        }
    }
    return {};
}

float Gui::WidthOf(std::string_view caption, float units) const {
    // An explicit width comes first, then the width of a column, box or scroll area, and last the
    // caption's own size plus padding.
    if (units > 0) {
        return Pixels(units);
    }
    if (!_levels.empty() && !_levels.back().isRow && _levels.back().width > 0) {
        return _levels.back().width;
    }
    return ImGui::CalcTextSize(caption.data(), caption.data() + caption.size()).x +
           2 * ImGui::GetStyle().FramePadding.x;
}

void Gui::Label(std::string_view text, float width, std::optional<Color> color) {
    Place();
    const ImVec2 corner = ImGui::GetCursorScreenPos();
    ImDrawList& list = *ImGui::GetWindowDrawList();
    const ImU32 ink = color ? ImGui::GetColorU32(ToImGui(*color)) : ImGui::GetColorU32(ImGuiCol_Text);
    const ImVec4 clip{corner.x, corner.y, width > 0 ? corner.x + Pixels(width) : FLT_MAX, FLT_MAX};
    float widest = 0;
    float y = 0;
    // The condition includes the end, so that empty text still takes up one line, and text ending
    // in a line break gets an empty last line.
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find('\n', start), text.size());
        float x = 0;
        ForEachRun(text.substr(start, end - start), [&](std::string_view run, bool isBold) {
            ImFont* font = isBold && _boldFont ? static_cast<ImFont*>(_boldFont) : ImGui::GetFont();
            list.AddText(font, ImGui::GetFontSize(), {corner.x + x, corner.y + y}, ink, run.data(),
                         run.data() + run.size(), 0, &clip);
            x += debugging::WidthOf(font, run);
        });
        widest = std::max(widest, x);
        y += ImGui::GetFontSize();
        start = end + 1;
    }
    // The text went straight to the draw list, which ImGui's layout doesn't see; the dummy
    // reserves its space.
    ImGui::Dummy({width > 0 ? Pixels(width) : widest, y});
    Note(text);
}

void Gui::Text(std::string_view text, float width, const Color& color) {
    Place();
    ImGui::PushStyleColor(ImGuiCol_Text, ToImGui(color));
    ImGui::PushTextWrapPos(ImGui::GetCursorPosX() + Pixels(width));
    ImGui::TextUnformatted(text.data(), text.data() + text.size());
    ImGui::PopTextWrapPos();
    ImGui::PopStyleColor();
}

void Gui::Value(std::string_view title, std::string_view content, float titleWidth) {
    const Group row = Row();
    Label(title, titleWidth, Style::FaintTextColor);
    Label(content);
}

void Gui::Cells(std::initializer_list<std::pair<std::string_view, float>> cells) {
    const Group row = Row();
    for (const auto& [text, width] : cells) {
        Label(text, width);
    }
}

bool Gui::Button(std::string_view caption, float width) {
    Place();
    // ImGui derives ids from captions, so without a pushed id two buttons with equal captions
    // would clash.
    ImGui::PushID(NextId());
    const std::string text(caption);
    const bool isPressed = ImGui::Button(text.c_str(), {WidthOf(caption, width), 0});
    ImGui::PopID();
    Note(caption);
    return isPressed;
}

bool Gui::ButtonUnless(std::string_view reason, std::string_view caption, float width) {
    if (reason.empty()) {
        return Button(caption, width);
    }
    {
        const Group disabled = Disabled();
        Button(caption, width);
    }
    // Drawn after the disabled scope has closed, so the reason isn't dimmed.
    Label(reason, 0, Style::FaintTextColor);
    return false;
}

bool Gui::Toggle(std::string_view caption, bool isOn) {
    Place();
    ImGui::PushID(NextId());
    const std::string text(caption);
    ImGui::Checkbox(text.c_str(), &isOn);
    ImGui::PopID();
    Note(caption);
    return isOn;
}

bool Gui::ButtonToggle(std::string_view caption, bool isOn, float width) {
    for (const ImGuiCol ground : {ImGuiCol_Button, ImGuiCol_ButtonHovered}) {
        // Colours are pushed in both states, so that the pop below can count on three.
        ImGui::PushStyleColor(ground, isOn ? ToImGui(Style::Accent) : ImGui::GetStyleColorVec4(ground));
    }
    ImGui::PushStyleColor(ImGuiCol_Text, ToImGui(isOn ? Style::DarkTextColor : Style::TextColor));
    const bool isPressed = Button(caption, width);
    ImGui::PopStyleColor(3);
    return isOn != isPressed;
}

bool Gui::Field(std::string& text, float width) {
    Place();
    // ImGui ties focus and the text being edited to the id, so it comes from a counter and not
    // from the text, which changes while typing.
    ImGui::PushID(++_keeperCount);
    ImGui::SetNextItemWidth(Pixels(width));
    const bool isChanged = ImGui::InputText("", &text);
    ImGui::PopID();
    Note(text);
    return isChanged;
}

bool Gui::Number(int32_t& number, float width, std::optional<int32_t> unreadable) {
    std::string text = std::to_string(number);
    if (!Field(text, width)) {
        return false;
    }
    // Unreadable text, such as an emptied field, gives the fallback if there is one and else keeps
    // the number; the result is true either way.
    number = ReadInteger(text).value_or(unreadable.value_or(number));
    return true;
}

bool Gui::Number(float& number, float width) {
    std::string text = core::ToText(number);
    if (!Field(text, width)) {
        return false;
    }
    float read = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    // from_chars also accepts inf and nan, hence the check for finite values.
    if (error == std::errc() && end == text.data() + text.size() && std::isfinite(read)) {
        number = read;
    }
    return true;
}

bool Gui::Fold(std::string_view title, bool& isOpen) {
    isOpen ^= Button(core::Format("{0} {1}", title, isOpen ? "v" : ">"));
    return isOpen;
}

bool Gui::Slider(float& value, float min, float max, float width) {
    Place();
    ImGui::PushID(++_keeperCount);
    ImGui::SetNextItemWidth(Pixels(width));
    const bool isChanged = ImGui::SliderFloat("", &value, min, max, "");
    ImGui::PopID();
    return isChanged;
}

size_t Gui::Selector(std::string_view title, const std::vector<std::string>& items, size_t index) {
    constexpr float Arrow = 20;
    const Group disabled = Disabled(items.empty());
    const Group row = Row();
    // Counting at least one item keeps count - 1 and the modulo valid for an empty list, which
    // yields 0.
    const size_t count = std::max<size_t>(items.size(), 1);
    index = std::min(index, count - 1);
    const bool isBack = Button("<-", Arrow);
    Button(core::Format("{0}: {1}", title, items.empty() ? std::string() : items[index]));
    const bool isOn = Button("->", Arrow);
    // Adding count lets a step back wrap: with 3 items, (0 + 3 + 0 - 1) % 3 = 2.
    return (index + count + isOn - isBack) % count;
}

void Gui::Space(float height) {
    Place();
    ImGui::Dummy({0, Pixels(height)});
}

} // namespace debugging
