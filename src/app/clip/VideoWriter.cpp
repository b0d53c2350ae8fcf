/*
 * Encodes pictures with Theora and a sound clip with Vorbis, and puts both into one Ogg file. The
 * constructor of Streams writes the headers; each Add then encodes one picture and the sound for
 * the same length of time, and writes the pages that are ready. Packets collect in the two Ogg
 * streams until Write turns them into pages. The last picture has to be added with isLast, which
 * ends both streams and flushes what is left.
 */
#include "app/clip/VideoWriter.h"

#include "core/Errors.h"

#include <fstream>
#include <theora/theoraenc.h>
#include <vorbis/vorbisenc.h>

namespace app {

using platform::Bitmap;
using platform::Clip;

class VideoWriter::Streams final {
public:
    Streams(const std::filesystem::path& file, int width, int height, int rate, Clip sound)
        : _file(file, std::ios::binary), _width(width), _height(height), _rate(rate), _sound(std::move(sound)) {
        // The serial numbers tell the two streams apart within the file, so they must differ.
        ogg_stream_init(&_film, 1);
        ogg_stream_init(&_tone, 2);
        BeginFilm();
        BeginTone();
        // Flushes the headers, so that they don't share a page with the pictures and sound added
        // later.
        Write(ogg_stream_flush);
    }
    Streams(const Streams&) = delete;
    // The Vorbis block and state are cleared before the info they were set up with, because the
    // library still refers to it until then.
    ~Streams() {
        th_encode_free(_encoder);
        vorbis_block_clear(&_block);
        vorbis_dsp_clear(&_state);
        vorbis_comment_clear(&_comment);
        vorbis_info_clear(&_info);
        ogg_stream_clear(&_film);
        ogg_stream_clear(&_tone);
    }

    void Add(const Bitmap& picture, bool isLast) {
        AddPicture(picture, isLast);
        AddSound(isLast);
        Write(isLast ? ogg_stream_flush : ogg_stream_pageout);
    }

private:
    void BeginFilm() {
        constexpr int Quality = 40; // from 0 to 63; higher is better
        th_info info;
        th_info_init(&info);
        info.frame_width = info.pic_width = static_cast<ogg_uint32_t>(_width);
        info.frame_height = info.pic_height = static_cast<ogg_uint32_t>(_height);
        info.fps_numerator = static_cast<ogg_uint32_t>(_rate);
        info.fps_denominator = 1;
        info.pixel_fmt = TH_PF_420;
        info.quality = Quality;
        _encoder = th_encode_alloc(&info);
        th_info_clear(&info);
        if (!_encoder) {
            throw core::Error("cannot encode a video of this size");
        }
        th_comment comment;
        th_comment_init(&comment);
        for (ogg_packet packet; th_encode_flushheader(_encoder, &comment, &packet) > 0;) {
            ogg_stream_packetin(&_film, &packet);
        }
        th_comment_clear(&comment);
    }

    void BeginTone() {
        constexpr float Quality = 0.3f;
        vorbis_info_init(&_info);
        vorbis_comment_init(&_comment);
        if (vorbis_encode_init_vbr(&_info, _sound.channels, _sound.rate, Quality) != 0) {
            throw core::Error("cannot encode sound in this format");
        }
        vorbis_analysis_init(&_state, &_info);
        vorbis_block_init(&_state, &_block);
        ogg_packet headers[3];
        vorbis_analysis_headerout(&_state, &_comment, &headers[0], &headers[1], &headers[2]);
        for (ogg_packet& header : headers) {
            ogg_stream_packetin(&_tone, &header);
        }
    }

    void AddPicture(const Bitmap& picture, bool isLast) {
        std::vector<uint8_t> planes[3];
        planes[0].resize(static_cast<size_t>(_width * _height));
        planes[1].resize(planes[0].size() / 4);
        planes[2].resize(planes[0].size() / 4);
        for (int y = 0; y < _height; ++y) {
            for (int x = 0; x < _width; ++x) {
                const uint8_t* rgb = &picture.pixels[3 * static_cast<size_t>(y * _width + x)];
                const int red = rgb[0], green = rgb[1], blue = rgb[2];
                // The weights are in units of 1/256, and 128 rounds the result. White gives (220 *
                // 255 + 128) >> 8 = 219, which becomes 235; black becomes 16.
                planes[0][static_cast<size_t>(y * _width + x)] =
                    static_cast<uint8_t>(((66 * red + 129 * green + 25 * blue + 128) >> 8) + 16);
                // Colours have half the resolution in both directions, as TH_PF_420 demands: the
                // upper left pixel of each 2 by 2 block stands for the block. At x = 6 and y = 4
                // in a picture 640 wide, the index is 2 * 320 + 3 = 643.
                if (y % 2 == 0 && x % 2 == 0) {
                    const auto at = static_cast<size_t>(y / 2 * (_width / 2) + x / 2);
                    planes[1][at] = static_cast<uint8_t>(((-38 * red - 74 * green + 112 * blue + 128) >> 8) + 128);
                    planes[2][at] = static_cast<uint8_t>(((112 * red - 94 * green - 18 * blue + 128) >> 8) + 128);
                }
            }
        }
        // Only points to the planes, so they must live until th_encode_ycbcr_in returns.
        th_ycbcr_buffer image;
        for (int i = 0; i < 3; ++i) {
            const int part = i == 0 ? 1 : 2;
            image[i] = {_width / part, _height / part, _width / part, planes[i].data()};
        }
        th_encode_ycbcr_in(_encoder, image);
        for (ogg_packet packet; th_encode_packetout(_encoder, isLast, &packet) > 0;) {
            ogg_stream_packetin(&_film, &packet);
        }
    }

    /// Adds the sound for the duration of one frame.
    void AddSound(bool isLast) {
        // Samples per channel for one picture: sound at 44100 Hz and 15 pictures per second give
        // 2940.
        const int count = _sound.rate / _rate;
        float** channels = vorbis_analysis_buffer(&_state, count);
        for (int sample = 0; sample < count; ++sample) {
            // The clip stores the channels of each moment next to each other, so _heard moves on
            // once per channel. Dividing by 32768 turns 16-bit values into numbers from -1 to just
            // below 1. Once the clip is over, silence follows.
            for (int channel = 0; channel < _sound.channels; ++channel) {
                channels[channel][sample] =
                    _heard < _sound.samples.size() ? static_cast<float>(_sound.samples[_heard++]) / 32768 : 0;
            }
        }
        vorbis_analysis_wrote(&_state, count);
        // Writing zero samples tells Vorbis that the sound ends, so that it marks the last packet
        // as the end of the stream.
        if (isLast) {
            vorbis_analysis_wrote(&_state, 0);
        }
        while (vorbis_analysis_blockout(&_state, &_block) == 1) {
            vorbis_analysis(&_block, nullptr);
            vorbis_bitrate_addblock(&_block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&_state, &packet) != 0;) {
                ogg_stream_packetin(&_tone, &packet);
            }
        }
    }

    // Takes ogg_stream_pageout, which waits until enough data for a page has collected, or
    // ogg_stream_flush, which doesn't. A page points into the memory of its stream, so it is
    // written before the next one is requested.
    void Write(int (*next)(ogg_stream_state*, ogg_page*)) {
        for (ogg_stream_state* stream : {&_film, &_tone}) {
            for (ogg_page page; next(stream, &page) != 0;) {
                _file.write(reinterpret_cast<const char*>(page.header), page.header_len);
                _file.write(reinterpret_cast<const char*>(page.body), page.body_len);
            }
        }
        // Also catches a file that couldn't be opened, because the constructor already calls
        // Write.
        if (!_file) {
            throw core::Error("cannot write the video");
        }
    }

    std::ofstream _file;
    const int _width;
    const int _height;
    const int _rate; // video frames per second
    const Clip _sound;
    size_t _heard = 0; // samples added so far
    ogg_stream_state _film{};
    ogg_stream_state _tone{};
    th_enc_ctx* _encoder = nullptr;
    vorbis_info _info{};
    vorbis_comment _comment{};
    vorbis_dsp_state _state{};
    vorbis_block _block{};
};

VideoWriter::VideoWriter(const std::filesystem::path& file, int width, int height, int picturesPerSecond, Clip sound)
    : _streams(std::make_unique<Streams>(file, width, height, picturesPerSecond, std::move(sound))) {}

// Defined here because the header only declares Streams, and unique_ptr needs the complete class
// to delete it.
VideoWriter::~VideoWriter() = default;

void VideoWriter::Add(const Bitmap& picture, bool isLast) {
    _streams->Add(picture, isLast);
}

} // namespace app
