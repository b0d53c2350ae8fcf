#include "shell/scenes/LoadScreenPresenter.h"

#include "core/collections/Collections.h"
#include "core/random/RandomProvider.h"
#include "shell/scenes/ModeTexts.h"

namespace shell {

namespace {

constexpr const char* hints[] = {
    "Armour takes the hits before your health does.",
    "Stay out of the fight for a moment, and your health comes back.",
    "Aimed shots fly straighter, and kick harder.",
    "Your ability charges while you fight.",
    "Who has just appeared can't be hurt for a moment. Don't waste your bullets.",
    "Reload behind cover, and not when the magazine is empty.",
    "A weapon that lies on the ground belongs to whoever takes it.",
    "Hits to the head hurt most.",
};

} // namespace

void LoadScreenPresenter::StartLoad(core::EScene scene, core::EGameMode gameMode) {
    const core::SceneLoadingInfo* map = _scenes.TryGet(scene);
    const ModeText* mode = TextOf(gameMode);
    _view.Show();
    _view.ShowTexts(mode ? mode->icon : "", mode ? mode->name : "Fracas",
                    !mode ? "Menu"
                    : map ? map->SceneWithMap
                          : "",
                    core::RandomElem(hints));
    _view.Progress().ResetAsyncCounter();
    _view.Progress().SetProgress(0.15f);
}

void LoadScreenPresenter::SetProgress(float progress) {
    _view.Show();
    _view.Progress().SetProgress(progress);
}

void LoadScreenPresenter::SetOperation(std::shared_ptr<const platform::SceneLoading> loading) {
    _view.Show();
    _view.Progress().SetOperation(std::move(loading));
}

void LoadScreenPresenter::ShowFailure(const std::string& reason, std::function<void()> onWayBack) {
    _view.Show();
    _view.ShowFailure(reason, std::move(onWayBack));
}

} // namespace shell
