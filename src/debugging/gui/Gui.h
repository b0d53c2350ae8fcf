#pragma once

#include "core/text/Format.h"
#include "platform/ui/Style.h"

#include <initializer_list>
#include <optional>
#include <utility>
#include <vector>

namespace debugging {

/// Lays out a panel anew in every frame: whoever asks for a button hears at once whether it was pressed. Lengths are
/// units, of which the screen's width has 800; a width of 0 leaves it to the caption.
class Gui {
public:
    /// What is laid out while it lives stands together. It ends with its scope, whatever happens in there.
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

    /// A panel of its own, with a ground, as large as what it holds; beyond its limit it scrolls. Its name is unique,
    /// and what one has scrolled or typed there belongs to it.
    Group Window(const std::string& name, platform::Vector2 upperLeft, platform::Vector2 largest,
                 bool scrollsSideways = false);
    Group Row();
    Group Column(float width);
    /// A column with a ground of its own that grows with what it holds.
    Group Box(float width);
    /// A column that can be moved when it holds more than there is room for. A height of 0 takes what is left.
    Group Scroll(float width, float height = 0);
    /// Buttons are of that colour.
    Group Tint(const platform::Color& color);
    /// Controls that are shown faintly, and deaf.
    Group Disabled(bool isDisabled = true);

    /// Words between `<b>` and `</b>` are bold.
    void Label(std::string_view text, float width = 0, std::optional<platform::Color> color = {});
    /// Plain words that wrap.
    void Text(std::string_view text, float width, const platform::Color& color = platform::Style::TextColor);
    /// A title and what it is about, a row.
    void Value(std::string_view title, std::string_view content, float titleWidth = TitleWidth);
    void Value(std::string_view title, float content) { Value(title, core::Format("{0:F2}", content)); }
    /// A row of a table: each cell with its width.
    void Cells(std::initializer_list<std::pair<std::string_view, float>> cells);
    bool Button(std::string_view caption, float width = 0);
    /// Returns what it is from now on.
    bool Toggle(std::string_view caption, bool isOn);
    /// A toggle in the shape of a button.
    bool ButtonToggle(std::string_view caption, bool isOn, float width = 0);
    /// A button that only tells why it can't do anything now, if there is a reason.
    bool ButtonUnless(std::string_view reason, std::string_view caption, float width = 0);
    /// Whether the text was changed.
    bool Field(std::string& text, float width);
    /// A number to be typed; what is too large ends at its limit. What can't be read leaves the number as it was,
    /// unless there is another one for that.
    bool Number(int32_t& number, float width, std::optional<int32_t> unreadable = {});
    bool Number(float& number, float width);
    /// A button and the number that it works with, a row.
    template <class T>
    bool NumberButton(std::string_view caption, T& number, float buttonWidth = 170, float numberWidth = 100) {
        const Group row = Row();
        const bool isPressed = Button(caption, buttonWidth);
        Number(number, numberWidth);
        return isPressed;
    }
    /// A button that opens and closes what stands below it; whether that is open.
    bool Fold(std::string_view title, bool& isOpen);
    bool Slider(float& value, float least, float most, float width);
    /// "<-", the present one, "->". Returns the new index; both ends are neighbours.
    size_t Selector(std::string_view title, const std::vector<std::string>& items, size_t index);
    void Space(float height);

    /// The place where the last such caption was seen in the last frame, in pixels from the upper left; for tests.
    std::optional<platform::Vector2> Find(std::string_view caption) const;

    static constexpr float ScreenWidth = 800;
    static constexpr float TitleWidth = 150;
    static constexpr float LetterHeight = 11;

private:
    friend class GuiScreen;

    struct Caption {
        std::string text;
        platform::Vector2 middle;
    };

    void Begin(float scale, void* boldFont);
    /// Called before whatever is laid out.
    void Place();
    void Open(bool isRow, float width);
    void Close();
    void Note(std::string_view caption);
    float Pixels(float units) const { return units * _scale; }
    /// Tells controls of the same caption apart.
    int NextId() const { return static_cast<int>(_captionCount - _firstCaption); }
    /// A control's, in pixels.
    float WidthOf(std::string_view caption, float units) const;
    void End(Group::Kind kind);

    struct Level {
        bool isRow = false;
        bool isFirst = true;
        float width = 0; // pixels; 0 for as wide as what it holds
    };
    std::vector<Level> _levels;
    std::vector<platform::Box> _windows; // in pixels from the screen's upper left
    std::vector<Caption> _captions;      // those beyond the count keep their memory
    size_t _captionCount = 0;
    size_t _firstCaption = 0; // of the window; what others show must not change who is who here
    int _keeperCount = 0;     // of what remembers something from frame to frame
    float _scale = 1;
    void* _boldFont = nullptr;
};

} // namespace debugging
