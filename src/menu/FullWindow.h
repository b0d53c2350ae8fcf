#pragma once

#include "menu/TopPanel.h"
#include "menu/WindowBackground.h"
#include "menu/badges/Notifications.h"
#include "menu/tour/HangarTooltipFacade.h"
#include "storage/Statistics.h"

// The base of all full-screen windows of the menu. They share the top panel, so a new window only needs its own layout
// and behaviour:
//
//     class SkinsPresenter final : public core::Extends<ANeonWindowPresenter<SkinsView>> {
//     public:
//         SkinsPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools, ISkins& skins)
//             : Extends(canvas, top, tools, {.name = "skins", .title = "Windows/Skins"}), _skins(skins) {}
//         void Subscribe() override;
//         ...

namespace menu {

/// The services shared by all full-screen windows.
class ITools {
public:
    virtual ~ITools() = default;

    virtual reports::IAnalytics& Analytics() = 0;
    virtual storage::IStatistics& Statistics() = 0;
    virtual shell::WindowsController& Windows() = 0;
    virtual INotificationSystem& NotificationSystem() = 0;
    virtual IHangarTooltipFacade& Tour() = 0;
    virtual const shell::MapImages& Pictures() = 0;
};

class Tools final : public core::Implements<ITools> {
public:
    Tools(reports::IAnalytics& analytics, storage::IStatistics& statistics, shell::WindowsController& windows,
          INotificationSystem& notifications, IHangarTooltipFacade& tour, const shell::MapImages& pictures)
        : _analytics(analytics),
          _statistics(statistics),
          _windows(windows),
          _notifications(notifications),
          _tour(tour),
          _pictures(pictures) {}

    reports::IAnalytics& Analytics() override { return _analytics; }
    storage::IStatistics& Statistics() override { return _statistics; }
    shell::WindowsController& Windows() override { return _windows; }
    INotificationSystem& NotificationSystem() override { return _notifications; }
    IHangarTooltipFacade& Tour() override { return _tour; }
    const shell::MapImages& Pictures() override { return _pictures; }

private:
    reports::IAnalytics& _analytics;
    storage::IStatistics& _statistics;
    shell::WindowsController& _windows;
    INotificationSystem& _notifications;
    IHangarTooltipFacade& _tour;
    const shell::MapImages& _pictures;
};

/// A window's name in analytics, and the contents of its top panel.
struct WindowInfo {
    const char* name;
    ETopPanelState top = ETopPanelState::BackButton | ETopPanelState::ShopButton | ETopPanelState::TitleWindow;
    const char* title = ""; // localisation key
};

template <class View>
class ANeonWindowPresenter : public core::Extends<shell::AWindowPresenter<View>> {
public:
    ANeonWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                         const WindowInfo& info)
        : core::Extends<shell::AWindowPresenter<View>>(canvas), top(top), tools(tools), _info(info) {}

    /// Sets up the top panel and the background, and reports the window to analytics. Derived classes must call this
    /// before their own subscriptions.
    void Subscribe() override {
        top.Attach(this->view.window);
        top.Subscribe();
        top.view->SetState(_info.top);
        top.view->title.Set(_info.title);
        reports::SendUiScreenEvent(tools.Analytics(), _info.name);
        if constexpr (requires { this->view.background; }) {
            ShowHarbour(this->view.background, tools.Pictures());
        }
    }
    void Unsubscribe() override {
        core::Extends<shell::AWindowPresenter<View>>::Unsubscribe();
        top.Unsubscribe();
    }

protected:
    /// Reports each press to analytics, then calls `then`.
    void OnPress(platform::Button& button, const char* name, std::function<void()> then) {
        button.OnClick.Subscribe(this->subscribed, [this, name, then = std::move(then)] {
            reports::SendUiButtonEvent(tools.Analytics(), _info.name, name);
            then();
        });
    }

    TopPanelNeonPresenter& top;
    ITools& tools;

private:
    const WindowInfo _info;
};

} // namespace menu
