/*
 * Plays a video with sound on the whole canvas, or shows a message on how to build it if the file
 * doesn't exist.
 */
#include "gallery/VideoPage.h"

#include "platform/ui/widgets/VideoView.h"

namespace gallery {

using namespace platform;

void BuildVideo(Host& host) {
    Rectangle& screen = AddCanvas(host.Tree(), host.Interface());
    const std::filesystem::path file = Video::PathOf("Arena");
    // Checked before a video is created from the path, so a missing file leads to a readable page.
    if (!std::filesystem::exists(file)) {
        AddText(screen, Placement::Fill(), Plain("There is no video yet. Build the target made-film."),
                TextOf(Style::Heading, Align::Middle));
        return;
    }
    screen.Object().Add<ShowVideoView>(screen, host.AudioMixer()).Play(std::make_shared<Video>(file));
}

} // namespace gallery
