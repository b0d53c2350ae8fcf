/*
 * Loads an Ogg file whole, splits it into packets per stream, and turns these into a sound clip
 * and a Theora decoder. The sound is decoded completely at the start, while pictures are decoded
 * on demand: Show converts a time to a frame number, Decoder::GoTo feeds packets up to that frame,
 * and Paint converts the result to RGBA. All frames go into one texture, so a caller that holds
 * Picture() sees it change.
 */
#include "platform/video/Video.h"

#include "core/Errors.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <map>
#include <theora/theoradec.h>
#include <vorbis/codec.h>

namespace platform {

namespace {

// Owns a copy of the packet's bytes, because libogg's packets point into stream memory that is
// reused by later pages and freed at the end of ReadStreams.
struct Packet {
    std::vector<unsigned char> bytes;
    ogg_int64_t granule = 0;
    ogg_int64_t number = 0;
    bool isFirst = false;
    bool isLast = false;

    // The result borrows the bytes, so it must not outlive this packet. The cast is there because
    // ogg_packet has no const pointer.
    ogg_packet View() const {
        return {const_cast<unsigned char*>(bytes.data()),
                static_cast<long>(bytes.size()),
                isFirst,
                isLast,
                granule,
                number};
    }
};
using Packets = std::vector<Packet>;

/// Reads a file, and separates its streams.
std::vector<Packets> ReadStreams(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) {
        throw core::Error("Cannot read " + file.string());
    }
    const std::string bytes{std::istreambuf_iterator<char>(stream), std::istreambuf_iterator<char>()};
    ogg_sync_state sync;
    ogg_sync_init(&sync);
    char* const buffer = ogg_sync_buffer(&sync, static_cast<long>(bytes.size()));
    std::ranges::copy(bytes, buffer);
    ogg_sync_wrote(&sync, static_cast<long>(bytes.size()));

    // Keyed by serial number, so the streams are returned in the order of their serials, not of
    // their appearance in the file. Each state has to last through the loop, since a packet can
    // continue on a later page of its stream.
    std::map<int, std::pair<ogg_stream_state, Packets>> streams;
    ogg_page page;
    // The whole file is already in the buffer, so 0, which asks for more data, means the end.
    for (int result; (result = ogg_sync_pageout(&sync, &page)) != 0;) {
        if (result < 0) {
            continue; // skips damaged pages
        }
        const int serial = ogg_page_serialno(&page);
        const auto [found, isNew] = streams.try_emplace(serial);
        auto& [state, packets] = found->second;
        if (isNew) {
            ogg_stream_init(&state, serial);
        }
        ogg_stream_pagein(&state, &page);
        for (ogg_packet packet; ogg_stream_packetout(&state, &packet) > 0;) {
            packets.push_back({{packet.packet, packet.packet + packet.bytes},
                               packet.granulepos,
                               packet.packetno,
                               packet.b_o_s != 0,
                               packet.e_o_s != 0});
        }
    }
    std::vector<Packets> all;
    for (auto& [serial, read] : streams) {
        ogg_stream_clear(&read.first);
        all.push_back(std::move(read.second));
    }
    ogg_sync_clear(&sync);
    return all;
}

/// Returns null if the stream isn't mono or stereo sound.
std::shared_ptr<const Clip> ReadSound(const Packets& packets) {
    constexpr size_t HeaderCount = 3;
    vorbis_info info;
    vorbis_comment comment;
    vorbis_info_init(&info);
    vorbis_comment_init(&comment);
    std::shared_ptr<Clip> clip;
    constexpr int MaxChannels = 2;
    // Vorbis starts with three header packets, so a stream needs at least a fourth to contain any
    // sound. A stream of another codec fails at its first header and ends up as null.
    bool isSound = packets.size() > HeaderCount;
    for (size_t i = 0; i < HeaderCount && isSound; ++i) {
        ogg_packet packet = packets[i].View();
        isSound = vorbis_synthesis_headerin(&info, &comment, &packet) == 0;
    }
    if (isSound && info.channels <= MaxChannels) {
        clip = std::make_shared<Clip>(Clip{"video", static_cast<int>(info.rate), info.channels, {}});
        vorbis_dsp_state state;
        vorbis_block block;
        vorbis_synthesis_init(&state, &info);
        vorbis_block_init(&state, &block);
        for (size_t i = HeaderCount; i < packets.size(); ++i) {
            ogg_packet packet = packets[i].View();
            if (vorbis_synthesis(&block, &packet) == 0) {
                vorbis_synthesis_blockin(&state, &block);
            }
            float** channels = nullptr;
            // Returns the samples that are ready per channel. vorbis_synthesis_read must report
            // them as consumed, or this loop would get the same ones forever.
            for (int count; (count = vorbis_synthesis_pcmout(&state, &channels)) > 0;) {
                for (int sample = 0; sample < count; ++sample) {
                    for (int channel = 0; channel < info.channels; ++channel) {
                        const float value = std::clamp(channels[channel][sample], -1.0f, 1.0f);
                        // Decoded values can go beyond 1, which would overflow 16 bits without the
                        // clamp. A value of 0.5 becomes 16384. Stereo samples are stored
                        // alternately, left then right.
                        clip->samples.push_back(static_cast<int16_t>(std::lround(value * 32767)));
                    }
                }
                vorbis_synthesis_read(&state, count);
            }
        }
        // The block and the state go first, because the state still refers to info.
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&state);
    }
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return clip;
}

} // namespace

// Decodes the frames of one Theora stream in order. _next is the packet to decode next, and
// _context has seen all from _first up to it. Any stream can be passed in; the other methods may
// only be used if IsFilm() is true.
class Video::Decoder final {
public:
    explicit Decoder(Packets packets) : _packets(std::move(packets)) {
        th_info_init(&_info);
        th_comment_init(&_comment);
        // The result is positive for a header, 0 for the first frame and negative for anything
        // else. With three headers, _first stops at 3, and the fourth packet is only looked at
        // here, then decoded by GoTo.
        for (int isHeader = 1; isHeader > 0 && _first < _packets.size();) {
            ogg_packet packet = _packets[_first].View();
            isHeader = th_decode_headerin(&_info, &_comment, &_setup, &packet);
            _isFilm = isHeader >= 0;
            _first += isHeader > 0;
        }
        // Paint relies on 4:2:0, where colour has half the resolution both ways, and Rate and
        // Seconds divide by these numbers. At least one frame must follow the headers.
        _isFilm = _isFilm && _first < _packets.size() && _info.pixel_fmt == TH_PF_420 && _info.fps_numerator > 0 &&
                  _info.fps_denominator > 0;
        Begin();
    }
    Decoder(const Decoder&) = delete;
    ~Decoder() {
        th_decode_free(_context);
        th_setup_free(_setup);
        th_comment_clear(&_comment);
        th_info_clear(&_info);
    }

    bool IsFilm() const { return _isFilm; }
    float Rate() const { return static_cast<float>(_info.fps_numerator) / static_cast<float>(_info.fps_denominator); }
    size_t Count() const { return _packets.size() - _first; }

    /// Decodes up to a frame. Returns false if it is already the current one.
    bool GoTo(size_t picture) {
        // One past the wanted packet, limited to the last frame. With _first at 3, picture 10
        // gives 14. Going back to picture 5 gives 9, so decoding restarts at 3 and feeds 6
        // packets.
        const size_t end = _first + std::min(picture + 1, Count());
        if (end == _next) {
            return false;
        }
        if (end < _next) {
            Begin();
        }
        // No packet may be skipped, because a frame can build on those before it.
        while (_next < end) {
            ogg_packet packet = _packets[_next++].View();
            th_decode_packetin(_context, &packet, nullptr);
        }
        return true;
    }

    void Paint(Texture& texture) const {
        th_ycbcr_buffer planes;
        // The planes point into the decoder's own memory and are only valid until the next packet
        // is decoded.
        th_decode_ycbcr_out(_context, planes);
        texture.width = static_cast<int>(_info.pic_width);
        texture.height = static_cast<int>(_info.pic_height);
        texture.pixels.resize(4 * static_cast<size_t>(texture.width) * static_cast<size_t>(texture.height));
        uint8_t* pixel = texture.pixels.data();
        const auto byte = [](int value) { return static_cast<uint8_t>(std::clamp(value >> 8, 0, 255)); };
        for (int row = 0; row < texture.height; ++row) {
            const int y = row + static_cast<int>(_info.pic_y);
            for (int column = 0; column < texture.width; ++column) {
                const int x = column + static_cast<int>(_info.pic_x);
                // Fixed-point video-range YCbCr to RGB, scaled by 256, with 128 added for
                // rounding. Without colour, a light of 16 gives 0 and 235 gives 65390 >> 8 = 255.
                const int light = 298 * (planes[0].data[y * planes[0].stride + x] - 16) + 128;
                const int blue = planes[1].data[y / 2 * planes[1].stride + x / 2] - 128;
                const int red = planes[2].data[y / 2 * planes[2].stride + x / 2] - 128;
                *pixel++ = byte(light + 409 * red);
                *pixel++ = byte(light - 100 * blue - 208 * red);
                *pixel++ = byte(light + 516 * blue);
                *pixel++ = 255;
            }
        }
        ++texture.revision;
    }

private:
    // Starts again at the first frame with a new context, which is why _setup is kept as long as
    // the decoder. If no context can be made, the stream no longer counts as a film.
    void Begin() {
        th_decode_free(_context);
        _context = _isFilm ? th_decode_alloc(&_info, _setup) : nullptr;
        _isFilm = _context != nullptr;
        _next = _first;
    }

    const Packets _packets;
    th_info _info{};
    th_comment _comment{};
    th_setup_info* _setup = nullptr;
    th_dec_ctx* _context = nullptr;
    size_t _first = 0; // index of the first packet after the headers
    size_t _next = 0;
    bool _isFilm = false;
};

Video::Video(const std::filesystem::path& file) {
    // Sound is tried first because ReadSound leaves the packets intact, whereas the decoder takes
    // them over. If there are several streams of a kind, the last one wins.
    for (Packets& packets : ReadStreams(file)) {
        if (auto sound = ReadSound(packets)) {
            _sound = std::move(sound);
        } else if (auto decoder = std::make_unique<Decoder>(std::move(packets)); decoder->IsFilm()) {
            _decoder = std::move(decoder);
        }
    }
    if (!_decoder) {
        throw core::Error(file.string() + " is not a video");
    }
    Show(0);
}

// Defined here because Decoder is incomplete in the header.
Video::~Video() = default;

std::filesystem::path Video::PathOf(const std::string& name) {
    return Clip::PathOf(name).replace_extension(".ogv");
}

float Video::Seconds() const {
    return static_cast<float>(_decoder->Count()) / _decoder->Rate();
}

// Rounds down to a frame: 1.5 seconds at 30 frames per second is frame 45. Negative times show the
// first frame, late ones the last. Nothing is painted if the frame stays the same.
void Video::Show(float seconds) {
    if (_decoder->GoTo(static_cast<size_t>(std::max(seconds, 0.0f) * _decoder->Rate()))) {
        _decoder->Paint(*_picture);
    }
}

} // namespace platform
