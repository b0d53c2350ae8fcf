#include "debugging/gui/GuiScreen.h"

#include "core/config/DataFolder.h"
#include "platform/drawing/flat/Icons.h"
#include "platform/drawing/flat/Painter.h"
#include "platform/ui/Build.h"

#include <imgui.h>
#include <imgui_freetype.h>

namespace debugging {

namespace Style = platform::Style;
using platform::Box;
using platform::Color;
using platform::FlatVertex;
using platform::Key;
using platform::Placement;
using platform::Vector2;

namespace {

constexpr int CanvasOrder = 100;

struct Corner : FlatVertex {
    friend Corner Interpolate(const Corner& a, const Corner& b, float share) {
        Corner between{
            {a.position + (b.position - a.position) * share, a.texture + (b.texture - a.texture) * share, 0}};
        for (int part = 0; part < 32; part += 8) {
            const auto of = [=](uint32_t color) { return static_cast<float>(color >> part & 0xff); };
            between.color |= static_cast<uint32_t>(of(a.color) + (of(b.color) - of(a.color)) * share) << part;
        }
        return between;
    }
};

class GuiPicture final : public platform::Graphic {
public:
    explicit GuiPicture(const GuiScreen& screen) : _screen(screen) {}
    void Paint(platform::Painter& painter, const Box&) override { _screen.Paint(painter); }

private:
    const GuiScreen& _screen;
};

void Dress(ImGuiStyle& style, float scale) {
    const auto set = [&](ImGuiCol index, const Color& color) {
        style.Colors[index] = {color.r, color.g, color.b, color.a};
    };
    style = {};
    set(ImGuiCol_WindowBg, Style::Faded(Style::Panel, 0.95f));
    set(ImGuiCol_ChildBg, {0, 0, 0, 0});
    set(ImGuiCol_Text, Style::TextColor);
    set(ImGuiCol_Border, Style::Edge);
    set(ImGuiCol_Button, Style::Raised);
    set(ImGuiCol_ButtonHovered, Style::Lighter(Style::Raised, 0.15f));
    set(ImGuiCol_ButtonActive, Style::Lighter(Style::Raised, 0.3f));
    set(ImGuiCol_FrameBg, Style::Lighter(Style::Raised, 0.12f));
    set(ImGuiCol_FrameBgHovered, Style::Lighter(Style::Raised, 0.15f));
    set(ImGuiCol_FrameBgActive, Style::Lighter(Style::Raised, 0.3f));
    set(ImGuiCol_CheckMark, Style::Accent);
    set(ImGuiCol_SliderGrab, Style::Accent);
    set(ImGuiCol_SliderGrabActive, Style::Accent);
    style.WindowPadding = {4, 4};
    style.FramePadding = {4, 2};
    style.ItemSpacing = {3, 3};
    style.WindowBorderSize = 0;
    style.ScrollbarSize = 7;
    style.FrameRounding = 2;
    // ImGui aborts on sizes below 1, which scaling would produce in tiny windows.
    style.ScaleAllSizes(std::max(scale, 0.25f));
    style.WindowMinSize = {1, 1};
}

constexpr std::pair<ImGuiKey, Key> EditingKeys[] = {
    {ImGuiKey_Tab, Key::Tab},
    {ImGuiKey_LeftArrow, Key::Left},
    {ImGuiKey_RightArrow, Key::Right},
    {ImGuiKey_UpArrow, Key::Up},
    {ImGuiKey_DownArrow, Key::Down},
    {ImGuiKey_Home, Key::Home},
    {ImGuiKey_End, Key::End},
    {ImGuiKey_Delete, Key::Delete},
    {ImGuiKey_Backspace, Key::Backspace},
    {ImGuiKey_Enter, Key::Enter},
    {ImGuiKey_Escape, Key::Escape},
    {ImGuiKey_A, Key::A},
    {ImGuiKey_C, Key::C},
    {ImGuiKey_V, Key::V},
    {ImGuiKey_X, Key::X},
    {ImGuiKey_Y, Key::Y},
    {ImGuiKey_Z, Key::Z},
};

// ImGui 1.89 replaced the tables of keys with events, and 1.92 the font builders with loaders.
#if IMGUI_VERSION_NUM >= 18900
void SetKeys(ImGuiIO& io, bool hasShift, bool hasControl, std::optional<Key> pressed) {
    io.AddKeyEvent(ImGuiMod_Shift, hasShift);
    io.AddKeyEvent(ImGuiMod_Ctrl, hasControl);
    for (const auto& [index, key] : EditingKeys) {
        io.AddKeyEvent(index, key == pressed);
    }
}
#else
void SetKeys(ImGuiIO& io, bool hasShift, bool hasControl, std::optional<Key> pressed) {
    io.KeyShift = hasShift;
    io.KeyCtrl = hasControl;
    for (const auto& [index, key] : EditingKeys) {
        io.KeyMap[index] = index;
        io.KeysDown[index] = key == pressed;
    }
}
#endif

#if IMGUI_VERSION_NUM >= 19200
void SetUp(ImFontAtlas& atlas) {
    atlas.SetFontLoader(ImGuiFreeType::GetFontLoader());
    atlas.TexDesiredFormat = ImTextureFormat_Alpha8; // changing it later would discard the glyphs that were added
}
#else
void SetUp(ImFontAtlas& atlas) {
    atlas.FontBuilderIO = ImGuiFreeType::GetBuilderForFreeType();
}
#endif

} // namespace

GuiScreen& GuiScreen::Create(platform::Host& host) {
    platform::Rectangle& canvas = platform::AddCanvas(host.Tree(), host.Interface(), CanvasOrder);
    auto& screen = canvas.Object().Add<GuiScreen>(host);
    platform::AddRectangle(canvas, "Panels", Placement::Fill()).Object().Add<GuiPicture>(screen);
    return screen;
}

GuiScreen::GuiScreen(platform::Host& host) : _host(host), _context(ImGui::CreateContext()) {
    ImGui::SetCurrentContext(_context);
    ImGui::GetIO().IniFilename = nullptr;
}

GuiScreen::~GuiScreen() {
    ImGui::DestroyContext(_context);
}

/// Builds the font atlas from the game's own fonts, for text that is `pixels` high.
void GuiScreen::MakeFontTexture(int pixels) {
    _fontPixels = pixels;
    ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
    atlas.Clear();
    SetUp(atlas);
    const auto add = [&](const char* weight) {
        struct Alphabet {
            const char* name;
            ImWchar range[3];
        };
        static constexpr Alphabet Alphabets[] = {
            {"latin", {0x20, 0xff, 0}}, {"latin-ext", {0x100, 0x24f, 0}}, {"cyrillic", {0x400, 0x4ff, 0}}};
        ImFont* font = nullptr;
        for (const auto& [alphabet, range] : Alphabets) {
            ImFontConfig config;
            config.MergeMode = font != nullptr;
            const auto file = core::DataPath(core::Format("Interface/exo-2-{0}-{1}-normal.woff", alphabet, weight));
            font = atlas.AddFontFromFileTTF(file.c_str(), static_cast<float>(pixels), &config, range);
        }
        return font;
    };
    ImFont* regular = add("500");
    _bold = add("700");
    const platform::AlphaMask sign = platform::Icon::Find("biohazard")->Draw(pixels);
    const int index = atlas.AddCustomRectFontGlyph(regular, U'☣', sign.width, sign.height, static_cast<float>(pixels),
                                                   {0, static_cast<float>(pixels) * 0.1f});
    uint8_t* coverage = nullptr;
    int width = 0;
    int height = 0;
    atlas.GetTexDataAsAlpha8(&coverage, &width, &height);
    ImVec2 from;
    ImVec2 to;
    atlas.CalcCustomRectUV(atlas.GetCustomRectByIndex(index), &from, &to);
    const auto left = std::lround(from.x * static_cast<float>(width));
    const auto top = std::lround(from.y * static_cast<float>(height));
    for (int row = 0; row < sign.height; ++row) {
        std::copy_n(&sign.pixels[static_cast<size_t>(row) * sign.width], sign.width,
                    coverage + (top + row) * width + left);
    }
    const std::span pixelsOfAll(coverage, static_cast<size_t>(width) * height);
    _fontTexture = std::make_shared<platform::Texture>(
        platform::Texture{width, height, platform::Texture::Kind::Coverage, {pixelsOfAll.begin(), pixelsOfAll.end()}});
}

float GuiScreen::HeightInUnits() const {
    const Vector2 screen = _host.Interface().Screen();
    return screen.y / screen.x * Gui::ScreenWidth;
}

void GuiScreen::SetShown(bool isShown) {
    _buttons = {}; // a hidden screen doesn't notice when buttons are released
    Object().SetActive(isShown);
    _host.Input().SuspendMouseCapture(isShown);
}

void GuiScreen::SetButton(const platform::PointerEvent& event, bool isDown) {
    const size_t button = event.id < 0 ? static_cast<size_t>(-1 - event.id) : 0;
    if (button < _buttons.size()) {
        _buttons[button].isDown = isDown;
        _buttons[button].wasPressed |= isDown;
    }
}

bool GuiScreen::OnWheel(float notches) {
    ImGui::SetCurrentContext(_context);
    ImGui::GetIO().MouseWheel += notches;
    return true;
}

/// Passes one key press per frame to ImGui, and releases the key in the next frame. Otherwise ImGui would merge two key
/// presses into one.
void GuiScreen::HandleStrokes() {
    ImGuiIO& io = ImGui::GetIO();
    bool hasShift = _host.Input().IsDown(Key::Shift);
    bool hasControl = _host.Input().IsDown(Key::Control);
    const bool isReleasing = std::exchange(_pressedKey, std::nullopt).has_value();
    while (!isReleasing && !_pressedKey && !_strokes.empty()) {
        const platform::Stroke stroke = _strokes.front();
        _strokes.pop_front();
        if (stroke.codePoint != 0) {
            io.AddInputCharacter(stroke.codePoint);
        } else {
            hasShift |= stroke.hasShift; // IsDown is false for all keys while a text field has the focus
            hasControl |= stroke.hasControl;
            _pressedKey = stroke.key;
        }
    }
    SetKeys(io, hasShift, hasControl, _pressedKey);
}

void GuiScreen::Draw(float deltaSeconds, const std::function<void(Gui&)>& layOut) {
    ImGui::SetCurrentContext(_context);
    const Vector2 screen = _host.Interface().Screen();
    const float scale = screen.x / Gui::ScreenWidth;
    if (const int pixels = std::max(8, static_cast<int>(Gui::FontHeight * scale)); pixels != _fontPixels) {
        MakeFontTexture(pixels);
        Dress(ImGui::GetStyle(), scale);
    }
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {screen.x, screen.y};
    io.DeltaTime = std::max(deltaSeconds, 1e-5f);
    const Vector2 mouse = _host.Input().MousePosition();
    io.MousePos = _host.Input().IsPointerShown() ? ImVec2(mouse.x, mouse.y) : ImVec2(-FLT_MAX, -FLT_MAX);
    for (size_t i = 0; i < _buttons.size(); ++i) {
        io.MouseDown[i] = std::exchange(_buttons[i].wasPressed, false) || _buttons[i].isDown;
    }
    HandleStrokes();
    ImGui::NewFrame();
    _gui.Begin(scale, _bold);
    layOut(_gui);
    ImGui::Render();
    _drawData = ImGui::GetDrawData();
    Cover();
    if (io.WantTextInput) {
        _host.Interface().Focus(this);
    } else if (_host.Interface().Focused() == this) {
        _host.Interface().Focus(nullptr);
    }
}

void GuiScreen::Cover() {
    const float units = 1 / Object().Get<platform::Canvas>().Scale();
    while (_backgrounds.size() < _gui._windows.size()) {
        _backgrounds.push_back(&platform::AddRectangle(*this, "Ground", {}));
        _backgrounds.back()->isTouchable = true;
    }
    for (size_t i = 0; i < _backgrounds.size(); ++i) {
        const Box box = i < _gui._windows.size() ? _gui._windows[i] : Box();
        _backgrounds[i]->placement = Placement::At({0, 1}, box.Size() * units, Vector2{box.min.x, -box.min.y} * units);
    }
}

void GuiScreen::Paint(platform::Painter& painter) const {
    if (!_drawData) {
        return;
    }
    const float height = _drawData->DisplaySize.y;
    const Vector2 texture = _fontTexture->Size();
    for (int number = 0; number < _drawData->CmdListsCount; ++number) {
        const ImDrawList* const list = _drawData->CmdLists[number];
        for (const ImDrawCmd& command : list->CmdBuffer) {
            const ImVec4& seen = command.ClipRect; // left, top, right and bottom
            const Box clip{{seen.x, height - seen.w}, {seen.z, height - seen.y}};
            const ImDrawIdx* const first = list->IdxBuffer.Data + command.IdxOffset;
            const auto corner = [&](unsigned index) {
                const ImDrawVert& v = list->VtxBuffer[static_cast<int>(command.VtxOffset + first[index])];
                return Corner{{{v.pos.x, height - v.pos.y}, {v.uv.x * texture.x, v.uv.y * texture.y}, v.col}};
            };
            for (unsigned i = 0; i + 2 < command.ElemCount; i += 3) {
                platform::Polygon<Corner> shape{{corner(i), corner(i + 1), corner(i + 2)}, 3};
                // Two triangles that share a side, as most do, form one quad.
                if (i + 5 < command.ElemCount && first[i] == first[i + 3] && first[i + 2] == first[i + 4]) {
                    i += 3;
                    shape.corners[shape.count++] = corner(i + 2);
                }
                if (!std::all_of(shape.corners, shape.corners + shape.count,
                                 [&](const Corner& c) { return clip.Contains(c.position); })) {
                    shape.ClipTo(clip);
                }
                const auto at = [&](int index) { return shape.corners[std::min(index, shape.count - 1)]; };
                for (int second = 1; second + 1 < shape.count; second += 2) {
                    painter.DrawRaw(_fontTexture, {at(0), at(second), at(second + 1), at(second + 2)});
                }
            }
        }
    }
}

} // namespace debugging
