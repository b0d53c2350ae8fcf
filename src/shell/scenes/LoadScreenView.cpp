/*
 * Builds the load screen as one canvas and runs its fading, failure and removal. Show makes it
 * opaque at once, whereas Hide only sets a flag that OnUpdate acts on frame by frame. ShowTexts
 * prepares the screen for a new load and ShowFailure turns the same elements into an error
 * message, so each undoes the other's changes to the hint's colour, the button and the progress
 * display.
 */
#include "shell/scenes/LoadScreenView.h"

namespace shell {

using namespace platform;

LoadScreenView& AddLoadScreen(Host& host, const std::string& version) {
    constexpr float Margin = 72;
    Rectangle& canvas = AddCanvas(host.Tree(), host.Interface(), LoadScreenOrder);
    canvas.Object().SetName("LoadScreen");
    // Without this the canvas would go away together with the scene being left, in the middle of
    // the switch.
    host.Tree().KeepAcrossScenes(canvas.Object());
    auto& view = canvas.Object().Add<LoadScreenView>();
    view._input = &host.Input();

    AddImage(canvas, Placement::Fill(), Sprite::Plain(), {Style::Raised, Style::Backdrop}).Area().isTouchable = true;
    view._mapPicture = &AddRectangle(canvas, "Place", Placement::Fill());
    view._picture = &AddPhoto(*view._mapPicture, Placement::Fill());
    view._picture->light = {Color{0.95f, 0.95f, 0.95f}, Color{0.7f, 0.7f, 0.7f}};
    AddImage(*view._mapPicture, Placement::Top(320), Sprite::Plain(),
             {Style::Faded(Style::Backdrop, 0.85f), Style::Faded(Style::Backdrop, 0)});
    AddImage(*view._mapPicture, Placement::Bottom(340), Sprite::Plain(),
             {Style::Faded(Style::Backdrop, 0), Style::Backdrop});
    view._icon = &AddImage(canvas, Placement::At({1, 0.5f}, {460, 460}, {-Margin, 40}), {},
                           Style::Faded(Style::FaintTextColor, 0.1f));

    Rectangle& title = AddRectangle(canvas, "Title", Placement::Top(130, Margin, Margin));
    AddImage(title, Placement::Left(5), Sprite::Plain(), Style::Accent);
    view._mode = &AddText(title, Placement::Inside(26, 0, 0, 52), "", TextOf(Style::Title + 14));
    view._map = &AddText(title, Placement::Inside(26, 86, 0, 0), "", TextOf(Style::Heading));
    view._mode->Area().hasShadow = view._map->Area().hasShadow = true;

    view._hint = &AddText(canvas, Placement::Inside(Margin, 200, Margin + 220, Margin + 26), "",
                          {.size = Style::Heading - 4, .wraps = true});
    view._hint->vertically = Align::End;
    view._hint->Area().hasShadow = true;
    view._loading = &AddText(canvas, Placement::Bottom(24, Margin, Margin - 34), "Common.Loading", TextOf(Style::Small),
                             Style::FaintTextColor);
    // Shares its strip with the loading label; aligning the version to the end keeps the two
    // apart.
    AddText(canvas, Placement::Bottom(24, Margin, Margin - 34), Plain(version), TextOf(Style::Small, Align::End),
            Style::FaintTextColor);
    view._progress = &AddProgressBar(canvas, Placement::Bottom(8, Margin, Margin));

    view._back = &AddButton(canvas, Placement::At({1, 0}, {200, Style::ControlHeight}, {-Margin, Margin + 26}),
                            "Windows/Back", "left", ButtonKind::Main);
    view._back->isBackButton = true;
    view._back->OnClick.Subscribe(core::Method<&LoadScreenView::GoBack>(&view));
    // Comes last, when all elements exist; the screen stays hidden until the first Show.
    canvas.Object().SetActive(false);
    return view;
}

void LoadScreenView::Show() {
    // A fade may be under way. Both the flag and the alpha must be reset, or the screen would go
    // on fading or stay partly transparent.
    _isFading = false;
    Object().Get<Rectangle>().alpha = 1;
    Object().SetActive(true);
}

void LoadScreenView::OnUpdate(float deltaSeconds) {
    constexpr float FadeSeconds = 0.35f;
    // The countdown starts at infinity, and infinity minus a frame is still infinity, so the
    // screen is destroyed only after DestroySoon has set a finite time.
    _secondsLeft -= deltaSeconds;
    if (_secondsLeft <= 0) {
        return Object().Destroy();
    }
    if (_isFading) {
        float& alpha = Object().Get<Rectangle>().alpha;
        // The fade takes 0.35 seconds at any frame rate: a frame of 0.035 seconds removes 0.1 of
        // the alpha, so about ten such frames hide the screen.
        alpha -= deltaSeconds / FadeSeconds;
        if (alpha <= 0) {
            ShowMapPicture(nullptr); // frees the picture's memory
            Object().SetActive(false);
        }
    }
}

void LoadScreenView::ShowTexts(const Sprite& icon, const LocalisedText& mode, const LocalisedText& map,
                               const LocalisedText& hint) {
    _icon->Object().SetActive(icon.isSymbol);
    _icon->sprite = icon;
    _mode->Set(mode);
    _map->Set(map);
    _hint->Set(hint);
    // ShowFailure may have left the hint in the error colour, the button visible and the bar
    // hidden, so this and the lines below restore them.
    _hint->color = Style::TextColor;
    _back->Object().SetActive(false);
    ShowProgress(true);
}

void LoadScreenView::ShowProgress(bool isShown) const {
    _loading->Object().SetActive(isShown);
    _progress->Object().Parent()->SetActive(isShown); // includes the bar's background
}

void LoadScreenView::ShowMapPicture(std::shared_ptr<const Texture> picture) {
    _mapPicture->Object().SetActive(picture != nullptr);
    // Can hide the icon but never reveal it: with a null picture it keeps the state that ShowTexts
    // gave it. The test has to precede the move below, which empties the pointer.
    _icon->Object().SetActive(_icon->Object().IsSelfActive() && !picture);
    _picture->picture = std::move(picture);
}

void LoadScreenView::ShowFailure(const std::string& reason, std::function<void()> onGoBack) {
    // The error takes the place of the hint, so no separate text element is needed.
    _hint->Set({"Windows/LoadScreen.Failure", {{"reason", reason}}});
    _hint->color = Style::Bad;
    _onGoBack = std::move(onGoBack);
    _back->Object().SetActive(true);
    ShowProgress(false); // loading has stopped
    // The mouse may still be captured by the match, and the player needs the pointer to reach the
    // button.
    _input->CaptureMouse(false);
}

void LoadScreenView::GoBack() {
    // The callback is taken out before it runs. A second click therefore does nothing, and if the
    // callback leads to another failure, the new callback stored by ShowFailure is kept.
    if (const auto leave = std::exchange(_onGoBack, nullptr)) {
        leave();
    }
}

} // namespace shell
