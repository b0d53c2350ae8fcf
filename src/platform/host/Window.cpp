#include "platform/host/Window.h"

#include "core/Errors.h"
#include "core/text/Utf8.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <bitset>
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

std::optional<Key> KeyOfPad(int button) {
    static constexpr std::pair<int, Key> Keys[] = {{SDL_CONTROLLER_BUTTON_DPAD_LEFT, Key::PadLeft},
                                                   {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, Key::PadRight},
                                                   {SDL_CONTROLLER_BUTTON_DPAD_UP, Key::PadUp},
                                                   {SDL_CONTROLLER_BUTTON_DPAD_DOWN, Key::PadDown},
                                                   {SDL_CONTROLLER_BUTTON_A, Key::PadAccept},
                                                   {SDL_CONTROLLER_BUTTON_B, Key::PadBack},
                                                   {SDL_CONTROLLER_BUTTON_X, Key::PadWest},
                                                   {SDL_CONTROLLER_BUTTON_Y, Key::PadNorth},
                                                   {SDL_CONTROLLER_BUTTON_START, Key::PadMenu},
                                                   {SDL_CONTROLLER_BUTTON_BACK, Key::PadView},
                                                   {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, Key::PadLeftShoulder},
                                                   {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, Key::PadRightShoulder},
                                                   {SDL_CONTROLLER_BUTTON_LEFTSTICK, Key::PadLeftStick},
                                                   {SDL_CONTROLLER_BUTTON_RIGHTSTICK, Key::PadRightStick}};
    const auto* found = std::ranges::find(Keys, button, [](const auto& entry) { return entry.first; });
    return found == std::end(Keys) ? std::nullopt : std::optional(found->second);
}

PointerChange::Kind ChangeOf(Uint32 event) {
    return event == SDL_FINGERDOWN ? PointerChange::Kind::Down
           : event == SDL_FINGERUP ? PointerChange::Kind::Up
                                   : PointerChange::Kind::Move;
}

/// Without a display SDL falls back to windows that nobody sees.
bool HasDisplay() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

/// Game pads that are plugged in. What is held on one strikes again and again, as a key does.
class Pads {
public:
    Pads() { SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER); }
    ~Pads() {
        for (SDL_GameController* pad : _pads) {
            SDL_GameControllerClose(pad);
        }
        SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    }

    void Add(int device) {
        if (SDL_GameController* pad = SDL_GameControllerOpen(device)) {
            _pads.push_back(pad);
        }
    }
    void Remove(SDL_JoystickID id, Input& input) {
        if (SDL_GameController* pad = SDL_GameControllerFromInstanceID(id)) {
            std::erase(_pads, pad);
            SDL_GameControllerClose(pad);
        }
        for (int key = static_cast<int>(Key::PadLeft); key <= static_cast<int>(Key::PadRightStick); ++key) {
            SetKey(static_cast<Key>(key), false, input); // its buttons will not be heard of any more
        }
        _axes = {};
        _across = _along = 0;
        TellSticks(input);
        if (input.Device() == InputDevice::Pad) {
            input.CaptureMouse(false); // as if the window had lost the keyboard: nobody can play now
        }
    }

    void SetKey(Key key, bool isDown, Input& input) {
        if (_down.test(static_cast<size_t>(key)) != isDown) { // a trigger tells of every bit of its way
            _down.flip(static_cast<size_t>(key));
            input.SetKey(key, isDown);
        }
        Hold(key, isDown);
    }
    void MoveAxis(int axis, int value, Input& input) {
        constexpr int Pulled = 9000; // of 32767
        constexpr int LetGo = 6000;  // or a finger that trembles would fire again and again
        if (axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT || axis == SDL_CONTROLLER_AXIS_TRIGGERRIGHT) {
            const bool isLeft = axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT;
            const Key trigger = isLeft ? Key::PadLeftTrigger : Key::PadRightTrigger;
            return SetKey(trigger, value > (_down.test(static_cast<size_t>(trigger)) ? LetGo : Pulled), input);
        }
        if (axis >= 0 && axis < static_cast<int>(_axes.size())) {
            _axes[static_cast<size_t>(axis)] = value;
            TellSticks(input);
            LeadBy(axis, value, input);
        }
    }
    void Strike(Input& input) {
        constexpr Uint32 Pause = 70;
        if (_held && SDL_TICKS_PASSED(SDL_GetTicks(), _nextStroke)) {
            input.Strike(*_held);
            _nextStroke = SDL_GetTicks() + Pause;
        }
    }

private:
    void Hold(Key key, bool isHeld) {
        constexpr Uint32 FirstPause = 400;
        if (isHeld && _held != key) {
            _held = key;
            _nextStroke = SDL_GetTicks() + FirstPause;
        } else if (!isHeld && _held == key) {
            _held.reset();
        }
    }
    void TellSticks(Input& input) const {
        const auto stick = [this](int across, int along) {
            constexpr float Edge = 32767;
            return core::Vector2{static_cast<float>(_axes[static_cast<size_t>(across)]) / Edge,
                                 static_cast<float>(-_axes[static_cast<size_t>(along)]) / Edge};
        };
        input.SetStick(PadStick::Left, stick(SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY));
        input.SetStick(PadStick::Right, stick(SDL_CONTROLLER_AXIS_RIGHTX, SDL_CONTROLLER_AXIS_RIGHTY));
    }
    /// The left stick leads through menus, as the arrows do.
    void LeadBy(int axis, int value, Input& input) {
        constexpr int Far = 20000; // of 32767
        constexpr int Near = 12000;
        if (axis != SDL_CONTROLLER_AXIS_LEFTX && axis != SDL_CONTROLLER_AXIS_LEFTY) {
            return;
        }
        int& way = axis == SDL_CONTROLLER_AXIS_LEFTX ? _across : _along;
        const int before = std::exchange(way, value > Far ? 1 : value < -Far ? -1 : std::abs(value) < Near ? 0 : way);
        const Key less = axis == SDL_CONTROLLER_AXIS_LEFTX ? Key::PadLeft : Key::PadUp;
        const Key more = axis == SDL_CONTROLLER_AXIS_LEFTX ? Key::PadRight : Key::PadDown;
        if (way != before) {
            Hold(less, way < 0);
            Hold(more, way > 0);
        }
        if (way != before && way != 0) {
            input.Strike(way < 0 ? less : more);
        }
    }

    std::vector<SDL_GameController*> _pads;
    std::array<int, 4> _axes{}; // of both sticks
    std::bitset<static_cast<size_t>(Key::Count)> _down;
    std::optional<Key> _held;
    Uint32 _nextStroke = 0; // milliseconds
    // Where the left stick is pushed: -1, 0 or 1
    int _across = 0;
    int _along = 0;
};

void CentrePointer(SDL_Window* window) {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(window, &width, &height);
    SDL_WarpMouseInWindow(window, width / 2, height / 2);
}

} // namespace

struct Window::State {
    ~State() {
        if (context) {
            SDL_GL_DeleteContext(context);
        }
        if (window) {
            SDL_DestroyWindow(window);
        }
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    GLsync presented = nullptr; // when the last frame is done; goes with the context
    /// Fingers are numbered from 0, each with the first number that is free.
    int NumberOf(SDL_FingerID finger, bool isGone) {
        auto known = std::ranges::find(fingers, std::optional(finger));
        if (known == fingers.end()) {
            known = std::ranges::find(fingers, std::optional<SDL_FingerID>());
            known = known == fingers.end() ? fingers.insert(known, finger) : known;
        }
        *known = isGone ? std::nullopt : std::optional(finger);
        return static_cast<int>(known - fingers.begin());
    }

    bool isOffscreen = false;
    bool isClosed = false;
    bool fillsScreen = false;
    std::vector<std::optional<SDL_FingerID>> fingers;
    Pads pads;
};

Window::Window(const WindowSettings& settings) {
    if (settings.isOffscreen) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    }
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // fingers come as fingers only
    const bool isReady = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (!isReady && settings.isOffscreen) {
        throw core::Error(std::string("Can't draw offscreen: ") + SDL_GetError());
    }
    _state = std::make_unique<State>();
    _state->isOffscreen = settings.isOffscreen;
    if (!settings.isOffscreen && (!isReady || !HasDisplay())) {
        throw core::Error("There is no display to open a window on; --offscreen draws without one");
    }

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    const Uint32 flags = settings.isOffscreen ? SDL_WINDOW_OPENGL : SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE;
    _state->window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                      settings.width, settings.height, flags);
    if (_state->window) {
        _state->context = SDL_GL_CreateContext(_state->window);
    }
    if (!_state->context || epoxy_gl_version() < 33) {
        throw core::Error(std::string("The graphics driver offers no OpenGL 3.3: ") + SDL_GetError());
    }
    SDL_GL_SetSwapInterval(settings.isOffscreen ? 0 : 1);
}

Window::~Window() = default;

void Window::FillScreen(bool isFilled) {
    if (!_state->isOffscreen && std::exchange(_state->fillsScreen, isFilled) != isFilled) {
        SDL_SetWindowFullscreen(_state->window, isFilled ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    }
}

void Window::ReadEvents(Input& input) {
    input.BeginFrame();
    if ((SDL_GetRelativeMouseMode() == SDL_TRUE) == input.IsPointerShown()) {
        SDL_SetRelativeMouseMode(input.IsPointerShown() ? SDL_FALSE : SDL_TRUE);
        if (input.IsPointerShown() && input.Device() == InputDevice::Keys && SDL_GetMouseFocus() == _state->window &&
            SDL_GetKeyboardFocus() == _state->window) {
            CentrePointer(_state->window); // or it comes back wherever the last turns of the head have pushed it
        }
    }
    const int pointer = input.Device() == InputDevice::Pad ? SDL_DISABLE : SDL_ENABLE; // or it lies over what one reads
    if (SDL_ShowCursor(SDL_QUERY) != pointer) {
        SDL_ShowCursor(pointer);
    }
    if ((SDL_IsTextInputActive() == SDL_TRUE) != input.IsTextExpected()) {
        input.IsTextExpected() ? SDL_StartTextInput() : SDL_StopTextInput();
    }
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT:
            _state->isClosed = true;
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            if (const auto key = KeyOf(event.key.keysym.scancode)) {
                event.key.repeat ? input.Strike(*key) : input.SetKey(*key, event.type == SDL_KEYDOWN);
            }
            break;
        case SDL_TEXTINPUT:
            for (size_t place = 0; place < std::strlen(event.text.text);) {
                input.Type(core::NextLetter(event.text.text, place));
            }
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const int id = _state->NumberOf(event.tfinger.fingerId, event.type == SDL_FINGERUP);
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
        case SDL_MOUSEMOTION:
            input.MoveMouse({static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)},
                            {static_cast<float>(event.motion.xrel), static_cast<float>(event.motion.yrel)});
            break;
        case SDL_MOUSEWHEEL:
            input.TurnWheel(event.wheel.preciseY);
            break;
        case SDL_CONTROLLERDEVICEADDED:
            _state->pads.Add(event.cdevice.which);
            break;
        case SDL_CONTROLLERDEVICEREMOVED:
            _state->pads.Remove(event.cdevice.which, input);
            break;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            if (const auto key = KeyOfPad(event.cbutton.button)) {
                _state->pads.SetKey(*key, event.type == SDL_CONTROLLERBUTTONDOWN, input);
            }
            break;
        case SDL_CONTROLLERAXISMOTION:
            _state->pads.MoveAxis(event.caxis.axis, event.caxis.value, input);
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
                input.ReleaseAll();
                input.CaptureMouse(false);
            }
            break;
        default:
            break;
        }
    }
    _state->pads.Strike(input);
}

void Window::WaitForEvents(int milliseconds) {
    SDL_WaitEventTimeout(nullptr, milliseconds);
}

void Window::Present() {
    SDL_GL_SwapWindow(_state->window);
    // The driver may work on one frame while the next is made. More would show input late, and ask for ever more
    // memory.
    const GLsync last = std::exchange(_state->presented, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
    if (last) {
        constexpr GLuint64 LongestNanoseconds = 1'000'000'000;
        glClientWaitSync(last, GL_SYNC_FLUSH_COMMANDS_BIT, LongestNanoseconds);
        glDeleteSync(last);
    }
}

double Window::FrameSeconds(int framesPerSecond) const {
    constexpr int UsualRate = 60;
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(_state->window), &mode);
    const double shownSeconds = 1.0 / (mode.refresh_rate > 0 ? mode.refresh_rate : UsualRate);
    const double wantedSeconds = framesPerSecond > 0 ? 1.0 / framesPerSecond : 0;
    return std::max(shownSeconds, wantedSeconds) - 0.1 * shownSeconds;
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
