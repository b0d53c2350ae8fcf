#include "platform/host/Window.h"

#include "core/Errors.h"
#include "core/text/Utf8.h"
#include "platform/drawing/Renderer.h"
#include "platform/host/Display.h"
#include "platform/host/Pads.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

namespace platform {

namespace {

std::optional<Key> KeyOf(SDL_Scancode code) {
    const auto within = [=](SDL_Scancode first, SDL_Scancode last, Key firstKey) {
        return code >= first && code <= last
                   ? std::optional(static_cast<Key>(static_cast<int>(firstKey) + code - first))
                   : std::nullopt;
    };
    if (const auto letter = within(SDL_SCANCODE_A, SDL_SCANCODE_Z, Key::A)) {
        return letter;
    }
    if (const auto digit = within(SDL_SCANCODE_1, SDL_SCANCODE_9, Key::Digit1)) {
        return digit;
    }
    if (const auto function = within(SDL_SCANCODE_F1, SDL_SCANCODE_F12, Key::F1)) {
        return function;
    }
    switch (code) {
    case SDL_SCANCODE_0:
        return Key::Digit0;
    case SDL_SCANCODE_SPACE:
        return Key::Space;
    case SDL_SCANCODE_RETURN:
    case SDL_SCANCODE_KP_ENTER:
        return Key::Enter;
    case SDL_SCANCODE_ESCAPE:
        return Key::Escape;
    case SDL_SCANCODE_TAB:
        return Key::Tab;
    case SDL_SCANCODE_BACKSPACE:
        return Key::Backspace;
    case SDL_SCANCODE_DELETE:
        return Key::Delete;
    case SDL_SCANCODE_HOME:
        return Key::Home;
    case SDL_SCANCODE_END:
        return Key::End;
    case SDL_SCANCODE_LSHIFT:
    case SDL_SCANCODE_RSHIFT:
        return Key::Shift;
    case SDL_SCANCODE_LCTRL:
    case SDL_SCANCODE_RCTRL:
        return Key::Control;
    case SDL_SCANCODE_LALT:
    case SDL_SCANCODE_RALT:
        return Key::Alt;
    case SDL_SCANCODE_LEFT:
        return Key::Left;
    case SDL_SCANCODE_RIGHT:
        return Key::Right;
    case SDL_SCANCODE_UP:
        return Key::Up;
    case SDL_SCANCODE_DOWN:
        return Key::Down;
    default:
        return std::nullopt;
    }
}

std::optional<Key> KeyOfButton(int button) {
    switch (button) {
    case SDL_BUTTON_LEFT:
        return Key::MouseLeft;
    case SDL_BUTTON_RIGHT:
        return Key::MouseRight;
    case SDL_BUTTON_MIDDLE:
        return Key::MouseMiddle;
    default:
        return std::nullopt;
    }
}

PointerChange::Kind ChangeOf(Uint32 event) {
    return event == SDL_FINGERDOWN ? PointerChange::Kind::Down
           : event == SDL_FINGERUP ? PointerChange::Kind::Up
                                   : PointerChange::Kind::Move;
}

/// Numbers fingers from 0. A new finger gets the lowest free number.
class Fingers {
public:
    int NumberOf(SDL_FingerID finger, bool isGone) {
        auto known = std::ranges::find(_fingers, std::optional(finger));
        if (known == _fingers.end()) {
            known = std::ranges::find(_fingers, std::optional<SDL_FingerID>());
            known = known == _fingers.end() ? _fingers.insert(known, finger) : known;
        }
        *known = isGone ? std::nullopt : std::optional(finger);
        return static_cast<int>(known - _fingers.begin());
    }

private:
    std::vector<std::optional<SDL_FingerID>> _fingers;
};

bool IsWayland() {
    return std::string_view(SDL_GetCurrentVideoDriver()) == "wayland";
}

/// Whether the captured mouse only works while the pointer is over the window, as on Wayland. When the window shrinks,
/// the pointer may end up outside.
bool LosesMouseOutside() {
    return SDL_GetRelativeMouseMode() == SDL_TRUE && IsWayland();
}

void CentrePointer(SDL_Window* window) {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(window, &width, &height);
    SDL_WarpMouseInWindow(window, width / 2, height / 2);
}

/// Shrinks the window until it fits the display, including its frame. The player can still enlarge it.
void FitIntoDisplay(SDL_Window* window) {
    SDL_PumpEvents(); // before that, the size of the window's frame is unknown
    SDL_Rect room{};
    int left = 0;
    int right = 0;
    int above = 0;
    int below = 0;
    int width = 0;
    int height = 0;
    if (SDL_GetDisplayUsableBounds(std::max(0, SDL_GetWindowDisplayIndex(window)), &room) != 0) {
        return;
    }
    SDL_GetWindowBordersSize(window, &above, &left, &below, &right);
    SDL_GetWindowSize(window, &width, &height);
    const int maxWidth = room.w - left - right;
    const int maxHeight = room.h - above - below;
    if (width > maxWidth || height > maxHeight) {
        width = std::min(width, maxWidth);
        height = std::min(height, maxHeight);
        SDL_SetWindowSize(window, width, height);
        SDL_SetWindowPosition(window, room.x + left + (maxWidth - width) / 2,
                              room.y + above + (maxHeight - height) / 2);
    }
}

} // namespace

struct Window::State {
    explicit State(bool isOffscreen) : display(isOffscreen), isOffscreen(isOffscreen) {}
    ~State() {
        if (context) {
            SDL_GL_DeleteContext(context);
        }
        if (window) {
            SDL_DestroyWindow(window);
        }
    }

    const Display display;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    GLsync presented = nullptr; // signalled when the last frame is finished; deleted with the context
    const bool isOffscreen;
    bool isClosed = false;
    bool isFullScreen = false;
    bool isShortcut = false; // Control without Alt, because some keyboards type characters with both
    Fingers fingers;
    Pads pads;
};

Window::Window(const WindowSettings& settings) : _state(std::make_unique<State>(settings.isOffscreen)) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    Uint32 flags = SDL_WINDOW_OPENGL;
    if (settings.fitsDisplay) { // otherwise, the desktop mustn't change the size either
        flags |= SDL_WINDOW_ALLOW_HIGHDPI | (settings.isOffscreen ? 0 : SDL_WINDOW_RESIZABLE);
        if (IsWayland()) {
            flags |= SDL_WINDOW_HIDDEN; // until it has its final size, because GNOME may keep the first one
        }
    }
    const auto open = [&](int profile, int minorVersion) {
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, profile);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, minorVersion);
        _state->window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                          settings.width, settings.height, flags);
        if (_state->window) {
            _state->context = SDL_GL_CreateContext(_state->window);
        }
    };
    open(SDL_GL_CONTEXT_PROFILE_CORE, 3);
    if (!_state->context) {
        // Many small boards only support OpenGL ES, which may need another kind of window.
        if (_state->window) {
            SDL_DestroyWindow(_state->window);
            SDL_FlushEvent(SDL_WINDOWEVENT); // otherwise the game pauses, as if its own window were hidden
        }
        open(SDL_GL_CONTEXT_PROFILE_ES, 0);
    }
    if (!_state->context || epoxy_gl_version() < (epoxy_is_desktop_gl() ? 33 : 30)) {
        throw core::Error(std::string("The graphics driver supports neither OpenGL 3.3 nor OpenGL ES 3: ") +
                          SDL_GetError());
    }
    SDL_GL_SetSwapInterval(settings.isOffscreen ? 0 : 1);
    if (settings.fitsDisplay && !settings.isOffscreen) {
        if (const float scale = DisplayScale(); scale > 1 && !Renderer::HasCard()) {
            // Without a GPU, more pixels would halve the frame rate. Players can still enlarge the window.
            SDL_SetWindowSize(_state->window, static_cast<int>(std::lround(static_cast<float>(settings.width) / scale)),
                              static_cast<int>(std::lround(static_cast<float>(settings.height) / scale)));
        }
        FitIntoDisplay(_state->window);
        SDL_ShowWindow(_state->window);
    }
}

Window::~Window() = default;

void Window::SetFullScreen(bool isFullScreen) {
    if (!_state->isOffscreen && std::exchange(_state->isFullScreen, isFullScreen) != isFullScreen) {
        SDL_SetWindowFullscreen(_state->window, isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    }
}

void Window::ReadEvents(Input& input) {
    input.BeginFrame();
    FollowInput(input);
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        _state->pads.HandleEvent(event, input);
        HandleEvent(event, input);
    }
    _state->pads.RepeatHeldButton(input);
}

/// Shows the pointer, and the on-screen keyboard of a phone, only when they are needed.
void Window::FollowInput(const Input& input) {
    if ((SDL_GetRelativeMouseMode() == SDL_TRUE) == input.IsPointerShown()) {
        SDL_SetRelativeMouseMode(input.IsPointerShown() ? SDL_FALSE : SDL_TRUE);
        if (input.IsPointerShown() && input.Device() == InputDevice::Keys && SDL_GetMouseFocus() == _state->window &&
            SDL_GetKeyboardFocus() == _state->window) {
            CentrePointer(_state->window); // otherwise it would appear where the last mouse movements have left it
        }
    }
    // Players with a pad don't need the pointer.
    const int pointer = input.Device() == InputDevice::Pad ? SDL_DISABLE : SDL_ENABLE;
    if (SDL_ShowCursor(SDL_QUERY) != pointer) {
        SDL_ShowCursor(pointer);
    }
    if ((SDL_IsTextInputActive() == SDL_TRUE) != input.IsTextExpected()) {
        input.IsTextExpected() ? SDL_StartTextInput() : SDL_StopTextInput();
    }
}

void Window::HandleEvent(const SDL_Event& event, Input& input) {
    switch (event.type) {
    case SDL_QUIT:
        _state->isClosed = true;
        break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        _state->isShortcut = (event.key.keysym.mod & KMOD_CTRL) && !(event.key.keysym.mod & KMOD_ALT);
        if (const auto key = KeyOf(event.key.keysym.scancode)) {
            event.key.repeat ? input.AddKeyPress(*key) : input.SetKey(*key, event.type == SDL_KEYDOWN);
        }
        break;
    case SDL_TEXTINPUT:
        if (_state->isShortcut) { // in layouts that aren't Latin, a shortcut also types its letter
            break;
        }
        for (size_t index = 0; index < std::strlen(event.text.text);) {
            input.Type(core::NextCodePoint(event.text.text, index));
        }
        break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
        const int id = _state->fingers.NumberOf(event.tfinger.fingerId, event.type == SDL_FINGERUP);
        input.SetPointer(
            ChangeOf(event.type),
            {id, {event.tfinger.x * static_cast<float>(Width()), event.tfinger.y * static_cast<float>(Height())}});
        break;
    }
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (const auto key = KeyOfButton(event.button.button)) {
            input.SetKey(*key, event.type == SDL_MOUSEBUTTONDOWN);
        }
        break;
    case SDL_MOUSEMOTION: {
        // Movements aren't scaled, so that players turn equally fast on every display.
        const float scale = DisplayScale();
        input.MoveMouse({scale * static_cast<float>(event.motion.x), scale * static_cast<float>(event.motion.y)},
                        {static_cast<float>(event.motion.xrel), static_cast<float>(event.motion.yrel)});
        break;
    }
    case SDL_MOUSEWHEEL:
        input.TurnWheel(event.wheel.preciseY);
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST ||
            (event.window.event == SDL_WINDOWEVENT_LEAVE && LosesMouseOutside())) {
            input.ReleaseAll();
            input.CaptureMouse(false);
        }
        break;
    default:
        break;
    }
}

void Window::RequestAttention() {
    if (SDL_GetKeyboardFocus() != _state->window) {
        SDL_FlashWindow(_state->window, SDL_FLASH_UNTIL_FOCUSED);
    }
}

void Window::Present() {
    SDL_GL_SwapWindow(_state->window);
    // The driver may work on one frame while the next is prepared. If it queued more frames, the picture would lag
    // behind the input, and memory use would keep growing.
    const GLsync last = std::exchange(_state->presented, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
    if (last) {
        constexpr GLuint64 TimeoutNanoseconds = 1'000'000'000;
        glClientWaitSync(last, GL_SYNC_FLUSH_COMMANDS_BIT, TimeoutNanoseconds);
        glDeleteSync(last);
    }
}

double Window::FrameSeconds(int framesPerSecond) const {
    constexpr int DefaultRefreshRate = 60;
    const int rate = RefreshRate();
    const double shownSeconds = 1.0 / (rate > 0 ? rate : DefaultRefreshRate);
    const double wantedSeconds = framesPerSecond > 0 ? 1.0 / framesPerSecond : 0;
    return std::max(shownSeconds, wantedSeconds) - 0.1 * shownSeconds;
}

int Window::RefreshRate() const {
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(_state->window), &mode);
    return mode.refresh_rate;
}

bool Window::IsClosed() const {
    return _state->isClosed;
}

bool Window::IsHidden() const {
    return _state->isOffscreen ||
           (SDL_GetWindowFlags(_state->window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) != 0;
}

float Window::DotsPerInch() const {
    float dotsPerInch = 0;
    SDL_GetDisplayDPI(std::max(0, SDL_GetWindowDisplayIndex(_state->window)), &dotsPerInch, nullptr, nullptr);
    return dotsPerInch;
}

float Window::DisplayScale() const {
    int width = 0;
    SDL_GetWindowSize(_state->window, &width, nullptr);
    return static_cast<float>(Width()) / static_cast<float>(std::max(1, width));
}

int Window::Width() const {
    int width = 0;
    SDL_GL_GetDrawableSize(_state->window, &width, nullptr);
    return std::max(1, width);
}

int Window::Height() const {
    int height = 0;
    SDL_GL_GetDrawableSize(_state->window, nullptr, &height);
    return std::max(1, height);
}

} // namespace platform
