/*
 * Connects the load screen interface to its view. The presenter creates the view when it is
 * constructed and keeps a reference to it, while the scene tree owns the object. It decides what
 * to show, and leaves fading and layout to the view.
 */
#pragma once

#include "core/container/Implements.h"
#include "game/scenes/SceneInfo.h"
#include "platform/host/Host.h"
#include "shell/resources/Icons.h"
#include "shell/scenes/LoadScreen.h"
#include "shell/scenes/LoadScreenHints.h"
#include "shell/scenes/LoadScreenView.h"
#include "shell/settings/VersionText.h"

namespace shell {

// Holds references only, so the host, hints, icons and scene database must outlive it. The build
// configuration is needed just for the version text and is not kept.
class LoadScreenPresenter final : public core::Implements<ILoadScreenPresenter> {
public:
    LoadScreenPresenter(platform::Host& host, const match::ABTestConfig& build, LoadScreenHintsController& hints,
                        const IIconsDatabase& icons, const game::ISceneLoadingInfoDatabase& scenes)
        : _host(host),
          _hints(hints),
          _view(AddLoadScreen(host, VersionCodeHelper::GetVersionInfo(build.Settings))),
          _icons(icons),
          _scenes(scenes) {}

    void StartLoad(const players::MatchInfo& destination) override;
    void SetProgress(float progress) override;
    void SetOperation(std::shared_ptr<const platform::SceneLoading> loading) override;
    void SetFinalOperation(std::shared_ptr<const platform::SceneLoading> loading) override;
    void ShowFailure(const std::string& reason, std::function<void()> onGoBack) override;
    void Hide() override { _view.Hide(); }
    bool IsShown() const override { return _view.IsShown(); }

private:
    // Not a plain query despite being const: every call counts a hint as shown and saves that, so
    // call it once per load.
    platform::LocalisedText HintOf(game::EGameMode gameMode) const;

    platform::Host& _host;
    LoadScreenHintsController& _hints;
    LoadScreenView& _view; // survives scene switches
    const IIconsDatabase& _icons;
    const game::ISceneLoadingInfoDatabase& _scenes;
};

} // namespace shell
