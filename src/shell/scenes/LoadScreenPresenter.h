#pragma once

#include "core/modes/SceneInfo.h"
#include "platform/host/Host.h"
#include "shell/scenes/LoadScreen.h"
#include "shell/scenes/LoadScreenView.h"

namespace shell {

class LoadScreenPresenter final : public core::Implements<ILoadScreenPresenter> {
public:
    LoadScreenPresenter(platform::Host& host, const core::ISceneLoadingInfoDatabase& scenes)
        : _view(AddLoadScreen(host)), _scenes(scenes) {}

    void StartLoad(core::EScene scene, core::EGameMode gameMode) override;
    void SetProgress(float progress) override;
    void SetOperation(std::shared_ptr<const platform::SceneLoading> loading) override;
    void ShowFailure(const std::string& reason, std::function<void()> onWayBack) override;
    void Hide() override { _view.Hide(); }

private:
    LoadScreenView& _view; // survives every scene
    const core::ISceneLoadingInfoDatabase& _scenes;
};

} // namespace shell
