#pragma once

#include "core/text/Format.h"
#include "platform/ui/Style.h"

#include <initializer_list>
#include <optional>
#include <utility>
#include <vector>

namespace debugging {

/// An immediate-mode GUI: panels are laid out again every frame, and a call that adds a button returns whether the
/// button was pressed. Lengths are in units of 1/800 of the screen's width. A width of 0 fits the caption; buttons in a
/// column with a fixed width fill it instead.
class Gui {
public:
    /// Groups everything that is laid out during its lifetime. The group closes at the end of its scope, even after an
    /// exception.
    class [[nodiscard]] Group {
    public:
        Group(const Group&) = delete;
        ~Group();

    private:
        friend class Gui;
        enum class Kind { Window, Row, Column, Box, Scroll, Tint, Disabled };
        Group(Gui& gui, Kind kind) : _gui(gui), _kind(kind) {}

        Gui& _gui;
        Kind _kind;
    };

    /// Opens a panel with a background, as large as its contents but no larger than `maxSize`; beyond that it scrolls.
    /// The name must be unique: the scroll position and text being typed are stored under it.
    Group Window(const std::string& name, platform::Vector2 upperLeft, platform::Vector2 maxSize,
                 bool scrollsSideways = false);
    Group Row();
    Group Column(float width);
    /// Opens a column with a border that grows with its contents.
    Group Box(float width);
    /// Opens a column that scrolls when its contents don't fit. A height of 0 takes the remaining height.
    Group Scroll(float width, float height = 0);
    /// Colours the buttons inside the group.
    Group Tint(const platform::Color& color);
    /// Disables and greys out the controls inside the group.
    Group Disabled(bool isDisabled = true);

    /// Adds text. Words between `<b>` and `</b>` are bold.
    void Label(std::string_view text, float width = 0, std::optional<platform::Color> color = {});
    /// Adds plain text that wraps.
    void Text(std::string_view text, float width, const platform::Color& color = platform::Style::TextColor);
    /// Adds a row with a title and its value.
    void Value(std::string_view title, std::string_view content, float titleWidth = TitleWidth);
    void Value(std::string_view title, float content) { Value(title, core::Format("{0:F2}", content)); }
    /// Adds a table row. Each cell consists of its text and its width.
    void Cells(std::initializer_list<std::pair<std::string_view, float>> cells);
    bool Button(std::string_view caption, float width = 0);
    /// Adds a checkbox. Returns its new state.
    bool Toggle(std::string_view caption, bool isOn);
    /// Adds a toggle that looks like a button. Returns the new state.
    bool ButtonToggle(std::string_view caption, bool isOn, float width = 0);
    /// Adds a button. Unless `reason` is empty, the button is disabled and followed by the reason.
    bool ButtonUnless(std::string_view reason, std::string_view caption, float width = 0);
    /// Adds a text field. Returns whether the text was changed.
    bool Field(std::string& text, float width);
    /// Adds a field for a number, which is clamped to its type's range. If the text isn't a number, the value becomes
    /// `unreadable`, or stays unchanged if that isn't given. Returns whether the text was changed.
    bool Number(int32_t& number, float width, std::optional<int32_t> unreadable = {});
    bool Number(float& number, float width);
    /// Adds a row with a button and the number that it uses.
    template <class T>
    bool NumberButton(std::string_view caption, T& number, float buttonWidth = 170, float numberWidth = 100) {
        const Group row = Row();
        const bool isPressed = Button(caption, buttonWidth);
        Number(number, numberWidth);
        return isPressed;
    }
    /// Adds a button that opens and closes the section below it. Returns whether the section is open.
    bool Fold(std::string_view title, bool& isOpen);
    bool Slider(float& value, float min, float max, float width);
    /// Adds a row with "<-", the current item and "->". Returns the new index, which wraps around at both ends.
    size_t Selector(std::string_view title, const std::vector<std::string>& items, size_t index);
    void Space(float height);

    /// Returns the centre of the last control with this caption in the last frame, in pixels from the upper left
    /// corner. For tests.
    std::optional<platform::Vector2> Find(std::string_view caption) const;

    static constexpr float ScreenWidth = 800;
    static constexpr float TitleWidth = 150;
    static constexpr float FontHeight = 11;

private:
    friend class GuiScreen;

    struct Caption {
        std::string text;
        platform::Vector2 middle;
    };

    void Begin(float scale, void* boldFont);
    /// Puts the next control on the same line if it belongs to a row. Must be called before each control.
    void Place();
    void Open(bool isRow, float width);
    void Close();
    void Note(std::string_view caption);
    float Pixels(float units) const { return units * _scale; }
    /// Returns an id that distinguishes controls with the same caption.
    int NextId() const { return static_cast<int>(_captionCount - _firstCaption); }
    /// Returns the width of a control in pixels. If `units` is 0, the control fills its column or fits its caption.
    float WidthOf(std::string_view caption, float units) const;
    void End(Group::Kind kind);

    struct Level {
        bool isRow = false;
        bool isFirst = true;
        float width = 0; // pixels; 0 fits the contents
    };
    std::vector<Level> _levels;
    std::vector<platform::Box> _windows; // in pixels from the screen's upper left corner
    std::vector<Caption> _captions;      // unused entries at the end are kept to reuse their memory
    size_t _captionCount = 0;
    size_t _firstCaption = 0; // index of the current window's first caption; NextId counts from here
    int _keeperCount = 0;     // controls of the current window that keep state between frames
    float _scale = 1;
    void* _boldFont = nullptr;
};

} // namespace debugging
