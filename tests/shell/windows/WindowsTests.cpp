#include "core/LogCapture.h"
#include "core/installers/MediatorsInstaller.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsInstaller.h"

#include <gmock/gmock.h>

using namespace shell;

namespace {

/// A window that records whether it has subscribed to its controls.
template <char Name, class... Marks>
class Window : public core::Extends<AWindowPresenter<AWindowView>, Marks...> {
public:
    explicit Window(CanvasProvider& canvas) : Window::Extends(canvas) {
        this->view.Object().SetName(std::string(1, Name));
    }

    void Subscribe() override { answers = true; }
    void Unsubscribe() override {
        Window::Extends::Unsubscribe();
        answers = false;
    }

    bool answers = false;
};

class IMessage : public core::Implements<IOpen<std::string>> {};

using A = Window<'A'>;
using B = Window<'B'>;
using P = Window<'P', IPopUp>;

/// A pop-up that is opened through an interface.
class Message final : public core::Extends<Window<'M', IPopUp>, IMessage> {
public:
    using Extends::Extends;

    void Open(const std::string& value) override { next = value; }
    void Subscribe() override {
        Extends::Subscribe();
        shown = next;
    }

    std::string next;
    std::string shown;
};

class Broken final : public core::Extends<Window<'X'>> {
public:
    using Extends::Extends;

    void Subscribe() override { throw core::Error("no such thing"); }
};

/// A window that throws an error when it is closed.
class Clinging final : public core::Extends<Window<'C'>> {
public:
    using Extends::Extends;

    void Unsubscribe() override {
        answers = false;
        throw core::Error("no way out");
    }
};

/// A window that throws an error when it is shown a second time.
class Fading final : public core::Extends<Window<'F'>> {
public:
    using Extends::Extends;

    void Subscribe() override {
        if (std::exchange(_wasShown, true)) {
            throw core::Error("no way back");
        }
        Extends::Subscribe();
    }

private:
    bool _wasShown = false;
};

/// A window with a button that opens window A.
class Door final : public core::Extends<Window<'D'>> {
public:
    Door(CanvasProvider& canvas, WindowsController& windows) : Extends(canvas), _windows(windows) {}

    void Subscribe() override {
        Extends::Subscribe();
        onward = _windows.Window<A>().OpenDeferred();
    }

    std::function<void()> onward;

private:
    WindowsController& _windows;
};

/// A window that tries to open another one and to go back while it is being shown, and opens a pop-up afterwards.
class Hasty final : public core::Extends<Window<'H'>> {
public:
    Hasty(CanvasProvider& canvas, WindowsController& windows) : Extends(canvas), _windows(windows) {}

    void Subscribe() override {
        Extends::Subscribe();
        _windows.Window<A>().Open();
        _windows.Back();
    }
    void OnAfterOpen() override { _windows.Window<P>().Open(); }

private:
    WindowsController& _windows;
};

/// A scene with all these windows, initially closed.
struct WindowsScene {
    void Do(char operation) {
        switch (operation) {
        case 'A':
            return windows.Window<A>().Open();
        case 'B':
            return windows.Window<B>().Open();
        case 'P':
            return windows.Window<P>().Open();
        case 'M':
            return windows.Window<IMessage, std::string>().Open("Hello");
        case 'X':
            EXPECT_THROW(windows.Window<Broken>().Open(), core::Error);
            return;
        case 'H':
            return windows.Window<Hasty>().Open();
        case 'C':
            return windows.Window<Clinging>().Open();
        case 'F':
            return windows.Window<Fading>().Open();
        case 'D':
            return windows.Window<Door>().Open();
        case '>':
            return scene.Get<Door>().onward();
        default:
            return windows.Back();
        }
    }

    /// Returns the visible windows from back to front. A star marks windows that have subscribed to their controls.
    std::string Seen() {
        std::string seen;
        for (const auto& child : scene.Get<CanvasProvider>().Canvas().Object().Children()) {
            if (child->IsActive()) {
                seen += child->Name() + (Answers(child->Name()[0]) ? "*" : "");
            }
        }
        return seen;
    }
    bool Answers(char name) {
        return name == 'A'   ? scene.Get<A>().answers
               : name == 'B' ? scene.Get<B>().answers
               : name == 'P' ? scene.Get<P>().answers
               : name == 'M' ? scene.Get<Message>().answers
               : name == 'X' ? scene.Get<Broken>().answers
               : name == 'C' ? scene.Get<Clinging>().answers
               : name == 'F' ? scene.Get<Fading>().answers
               : name == 'D' ? scene.Get<Door>().answers
                             : scene.Get<Hasty>().answers;
    }

    platform::Host host;
    core::Container scene;
    WindowsController& windows = Installed();

private:
    WindowsController& Installed() {
        scene.BindInstance(host);
        core::RawInstaller::Install<core::MediatorsInstaller>(scene);
        core::RawInstaller::Install<WindowsInstaller>(scene);
        scene.Bind<A>().AndSelf();
        scene.Bind<B>().AndSelf();
        scene.Bind<P>().AndSelf();
        scene.Bind<Message>().AndSelf();
        scene.Bind<Broken>().AndSelf();
        scene.Bind<Hasty>().AndSelf();
        scene.Bind<Clinging>().AndSelf();
        scene.Bind<Fading>().AndSelf();
        scene.Bind<Door>().AndSelf();
        return scene.Get<WindowsController>();
    }
};

} // namespace

TEST(Windows, AreStackedAndReturnInReverseOrder) {
    struct Walk {
        const char* operations; // a letter opens a window, < goes back, > presses the button of window D
        const char* seen;
    };
    for (const Walk& walk : {
             Walk{"A", "A*"},
             {"A<", "A*"},
             {"AB", "B*"},
             {"AB<", "A*"},
             {"AA<", "A*"},
             {"ABA<", "B*"},
             {"ABA<<", "A*"},
             // pop-ups keep the windows below them visible
             {"AP", "AP*"},
             {"AP<", "A*"},
             {"APM", "APM*"},
             {"APM<", "AP*"},
             {"APB", "AB*"},
             {"APB<", "AP*"},
             {"APB<<", "A*"},
             // the same pop-up opened twice, directly or with another one in between
             {"AMM", "AM*"},
             {"AMM<", "AM*"},
             {"AMM<<", "A*"},
             {"APMP", "AMP*"},
             {"APMP<", "AM*"},
             {"APMP<<", "AP*"},
             {"APMP<<<", "A*"},
             // windows that can't be shown change nothing
             {"AX", "A*"},
             {"AXB<", "A*"},
             {"APX", "AP*"},
             // windows that fail while closing are closed anyway
             {"AC<", "A*"},
             {"ACB<", "C*"},
             {"ACP<", "C*"},
             // a window that can't be shown again is closed too
             {"AFB<", "A*"},
             // a window with a button that opens another window
             {"AD>", "A*"},
             {"AD><", "D*"},
             // a window that opens others too early, and then at the right time
             {"BH", "HP*"},
             {"BH<", "H*"},
             {"BH<<", "B*"},
         }) {
        SCOPED_TRACE(walk.operations);
        LogCapture log;
        WindowsScene scene;
        for (const char* operation = walk.operations; *operation; ++operation) {
            scene.Do(*operation);
        }
        EXPECT_EQ(scene.Seen(), walk.seen);
    }
}

TEST(Windows, ShowTheirEarlierContentAfterGoingBack) {
    WindowsScene it;
    it.Do('A');
    const auto later = it.windows.Window<IMessage, std::string>().OpenDeferred("Later");
    it.windows.Window<IMessage, std::string>().Open("First");
    it.windows.Window<IMessage, std::string>().Open("Second");
    EXPECT_EQ(it.scene.Get<Message>().shown, "Second");
    later();
    EXPECT_EQ(it.scene.Get<Message>().shown, "Later");
    it.windows.Back();
    EXPECT_EQ(it.scene.Get<Message>().shown, "Second");
    it.Do('P');
    it.windows.Back();
    it.windows.Back();
    EXPECT_EQ(it.scene.Get<Message>().shown, "First");
    it.windows.Back();
    EXPECT_EQ(it.Seen(), "A*");

    it.scene.Dispose();
    later();
    EXPECT_FALSE(it.scene.Get<A>().answers || it.scene.Get<Message>().answers)
        << "nothing opens after the scene has been disposed of";
}

TEST(Windows, RaiseEventsForOpeningAndGoingBack) {
    WindowsScene it;
    int steps = 0;
    core::Lifetime lifetime;
    it.windows.OnBeforeWindowOpen.Subscribe(lifetime, [&] { steps += 1; });
    it.windows.OnWindowOpened.Subscribe(lifetime, [&] { steps += 10; });
    it.Do('A');
    it.Do('A');
    EXPECT_EQ(steps, 11) << "opening the top window again does nothing";
    it.Do('P');
    EXPECT_TRUE(it.windows.WindowIsOpened<A>());
    EXPECT_FALSE(it.windows.WindowIsOnTop<A>());
    it.Do('<');
    it.Do('<');
    EXPECT_EQ(steps, 44) << "going back from the first window raises events too";
}
