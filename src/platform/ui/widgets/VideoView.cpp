#include "platform/ui/widgets/VideoView.h"

namespace platform {

/// Returns a placement for a part of the parent, in fractions from the upper left corner.
static Placement Part(Vector2 from, Vector2 size) {
    return Placement::Part({from.x, 1 - from.y - size.y}, {from.x + size.x, 1 - from.y});
}

ShowVideoView::ShowVideoView(Rectangle& screen, AudioMixer& mixer)
    : _mixer(mixer),
      _background(AddBackdrop(screen, Color{0, 0, 0, 1})),
      _picture(AddImage(screen, Placement::Fill(), Sprite::Plain(), Color{1, 1, 1, 1})),
      _download(AddTouchArea(screen, Part({0, ButtonClosePosition.y + ButtonCloseSize},
                                          {1, 1 - ButtonClosePosition.y - ButtonCloseSize}))),
      _close(AddTouchArea(screen, Part(ButtonClosePosition, {ButtonCloseSize, ButtonCloseSize}))) {
    _close.isBackButton = true;
    const Vector2 half{ButtonDownloadSize / 2, ButtonDownloadSize / 2};
    const Vector2 size{ButtonDownloadSize, ButtonDownloadSize};
    AddImage(_close, Placement::Fill(), Sprite::Round(Style::Corner), Style::Faded(Style::Panel, 0.8f));
    AddImage(_close, Placement::Middle({36, 36}), Sprite::Symbol("close"));
    Image& box = AddImage(screen, Part(ButtonDownloadPosition - half, size), Sprite::Round(Style::Corner),
                          Style::Faded(Style::Panel, 0.8f));
    box.Object().SetParent(&_download.Object(), KeepPose::Local);
    const float top = ButtonClosePosition.y + ButtonCloseSize;
    const float height = 1 - top;
    box.Area().placement = Part({ButtonDownloadPosition.x - half.x, (ButtonDownloadPosition.y - half.y - top) / height},
                                {size.x, size.y / height});
    AddImage(box, Placement::Middle({72, 72}), Sprite::Symbol("play"), Style::Accent);
    _download.OnClick.Subscribe(_subscriptions, [this] { OnClose(true); });
    _close.OnClick.Subscribe(_subscriptions, [this] { OnClose(false); });
}

void ShowVideoView::Play(std::shared_ptr<Video> video) {
    Stop();
    _video = std::move(video);
    _video->Show(0);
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
        _isPlayed = true;
        _download.Object().SetActive(true);
        _close.Object().SetActive(true);
        OnShowed();
    }
}

} // namespace platform
