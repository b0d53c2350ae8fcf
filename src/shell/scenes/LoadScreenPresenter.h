#pragma once

#include "core/container/Implements.h"
#include "platform/host/Host.h"
#include "shell/resources/Icons.h"
#include "shell/scenes/LoadScreen.h"
#include "shell/scenes/LoadScreenView.h"

namespace shell {

class LoadScreenPresenter final : public core::Implements<ILoadScreenPresenter> {
public:
    LoadScreenPresenter(platform::Host& host, const IIconsDatabase& icons)
        : _view(AddLoadScreen(host)), _icons(icons) {}

    void StartLoad(core::EScene scene, core::EGameMode gameMode) override;
    void SetProgress(float progress) override;
    void SetOperation(std::shared_ptr<const platform::SceneLoading> loading) override;
    void ShowFailure(const std::string& reason, std::function<void()> onWayBack) override;
    void Hide() override { _view.Hide(); }

private:
    LoadScreenView& _view; // survives every scene
    const IIconsDatabase& _icons;
};

} // namespace shell
