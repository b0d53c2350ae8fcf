/*
 * Shows a video over the whole screen, with its sound, and offers the close and download buttons
 * once it has ended. Play resets everything through Stop, shows the first frame and starts the
 * sound; OnUpdate then adds up the frame times and moves the picture along until the video's
 * length is reached. The buttons only raise OnClose, so whoever listens has to take the view away.
 */
#include "platform/ui/widgets/VideoView.h"

namespace platform {

/// Returns the placement of a part of the parent. The arguments are fractions of the parent's size, measured from its
/// upper left corner.
static Placement Part(Vector2 from, Vector2 size) {
    // Flips the vertical axis, since anchors count from the bottom: a size of 0.1 at 0.01 from the
    // top spans 0.89 to 0.99.
    return Placement::Part({from.x, 1 - from.y - size.y}, {from.x + size.x, 1 - from.y});
}

constexpr float DownloadTop = ShowVideoView::ButtonClosePosition.y + ShowVideoView::ButtonCloseSize;

/// Adds the visible part of the download button. Returns its caption.
static Text& AddDownloadBox(Button& download) {
    constexpr float Size = ShowVideoView::ButtonDownloadSize;
    constexpr Vector2 Corner{ShowVideoView::ButtonDownloadPosition.x - Size / 2,
                             ShowVideoView::ButtonDownloadPosition.y - Size / 2};
    constexpr float Height = 1 - DownloadTop; // of the button, as a fraction of the screen
    // The box is a child of the button, so its vertical fractions are converted from the screen to
    // the button: (0.675 - 0.11) / 0.89 is about 0.63. Horizontal ones stay, as the button is as
    // wide as the screen.
    Image& box = AddImage(download, Part({Corner.x, (Corner.y - DownloadTop) / Height}, {Size, Size / Height}),
                          Sprite::Round(Style::Corner), Style::Faded(Style::Panel, 0.8f));
    AddImage(box, Placement::Middle({64, 64}, {0, 24}), Sprite::Symbol("right"), Style::Accent);
    return AddText(box, Placement::Bottom(Style::ControlHeight, Style::Gap, Style::Gap), "",
                   {.font = &Font::Bold(), .size = Style::Body, .align = Align::Middle, .shrinks = true});
}

ShowVideoView::ShowVideoView(Rectangle& screen, AudioMixer& mixer)
    : _mixer(mixer),
      _background(AddBackdrop(screen, Color{0, 0, 0, 1})),
      _picture(AddImage(screen, Placement::Fill(), Sprite::Plain(), Color{1, 1, 1, 1})),
      _download(AddTouchArea(screen, Part({0, DownloadTop}, {1, 1 - DownloadTop}))),
      _caption(AddDownloadBox(_download)),
      _close(AddTouchArea(screen, Part(ButtonClosePosition, {ButtonCloseSize, ButtonCloseSize}))) {
    _close.isBackButton = true;
    AddImage(_close, Placement::Fill(), Sprite::Round(Style::Corner), Style::Faded(Style::Panel, 0.8f));
    AddImage(_close, Placement::Middle({36, 36}), Sprite::Symbol("close"));
    _download.OnClick.Subscribe(_subscriptions, [this] { OnClose(true); });
    _close.OnClick.Subscribe(_subscriptions, [this] { OnClose(false); });
}

void ShowVideoView::Play(std::shared_ptr<Video> video) {
    Stop();
    _video = std::move(video);
    _video->Show(0);
    // Set once per video, because Video::Show repaints this same texture in place.
    _picture.sprite = Sprite::Of(_video->Picture());
    _voice = _mixer.Play(_video->Sound());
}

void ShowVideoView::Stop() {
    _mixer.Stop(_voice);
    _video = nullptr;
    _seconds = 0;
    _isPlayed = false;
    _download.Object().SetActive(false);
    _close.Object().SetActive(false);
}

void ShowVideoView::OnUpdate(float deltaSeconds) {
    if (!_video || _isPlayed) {
        return;
    }
    _seconds += deltaSeconds;
    _video->Show(_seconds);
    if (_seconds >= _video->Seconds()) {
        // Set before the event is raised, so that OnShowed comes once per Play.
        _isPlayed = true;
        _download.Object().SetActive(true);
        _close.Object().SetActive(true);
        OnShowed();
    }
}

} // namespace platform
