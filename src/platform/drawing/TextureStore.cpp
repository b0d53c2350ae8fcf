/*
 * Keeps a GPU copy of each texture in use and lets cameras draw to textures through one shared
 * multisample buffer. Load is the centre: it compares revisions and uploads what changed, and
 * Bind, IsOutdated and FrameOf go through it. A camera draws into the buffer that FrameOf returns,
 * then Resolve copies the result into the texture. This must happen before the next camera starts,
 * because they share the buffer. Clean drops entries whose texture is gone, as the store holds
 * only weak references.
 */
#include "platform/drawing/TextureStore.h"

#include "core/Errors.h"

#include <algorithm>
#include <string_view>

namespace platform {

// Number of frames for which unused multisample buffers are kept, so that cameras that draw again soon don't have to
// wait for new ones.
constexpr int MaxIdleFrames = 300;

// Uploads one band of rows, from the first to the last whose hash changed. If only rows 3 and 7
// differ, rows 3 to 7 are sent. After Load has created the texture anew, the list of hashes is
// empty, so the next change compares against zeros and normally sends everything.
void TextureStore::UploadAll(Loaded& loaded, const Texture& texture) {
    const size_t length = texture.pixels.size() / static_cast<size_t>(texture.height);
    int first = texture.height, last = -1;
    loaded.rows.resize(static_cast<size_t>(texture.height));
    for (int y = 0; y < texture.height; ++y) {
        const std::string_view row(reinterpret_cast<const char*>(texture.pixels.data()) + y * length, length);
        const size_t sum = std::hash<std::string_view>()(row);
        if (std::exchange(loaded.rows[static_cast<size_t>(y)], sum) != sum) {
            first = std::min(first, y);
            last = y;
        }
    }
    if (last < 0) {
        return;
    }
    glBindTexture(GL_TEXTURE_2D, loaded.name);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, texture.width, last - first + 1,
                    texture.kind == Texture::Kind::Coverage ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE,
                    texture.pixels.data() + static_cast<size_t>(first) * length);
}

void TextureStore::Clean() {
    std::erase_if(_textures, [](const auto& texture) { return texture.second.source.expired(); });
    if (!_keepsSamples && ++_idleFrames > MaxIdleFrames) {
        _samples = {};
    }
}

void TextureStore::Reserve(int width, int height) {
    _keepsSamples = true;
    // The clear relies on MakeSamples leaving the new buffer bound, which it only does when it
    // returns true.
    if (MakeSamples(width, height)) {
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT); // systems only allocate memory when it is first written to
    }
}

void TextureStore::EndReserve() {
    // Without a preceding Reserve this does nothing, so buffers that cameras still use survive.
    if (std::exchange(_keepsSamples, false)) {
        _samples = {};
    }
}

bool TextureStore::MakeSamples(int width, int height) {
    if (_samples.width >= width && _samples.height >= height) {
        return false;
    }
    // Each side grows separately and never shrinks here: 800 x 200 followed by 300 x 600 gives 800
    // x 600.
    _samples.width = std::max(width, _samples.width);
    _samples.height = std::max(height, _samples.height);
    glBindFramebuffer(GL_FRAMEBUFFER, _samples.frame);
    gl::AttachSamples(_samples.colors, GL_RGBA8, _samples.width, _samples.height);
    gl::AttachSamples(_samples.depths, GL_DEPTH24_STENCIL8, _samples.width, _samples.height);
    gl::CheckFrameBuffer();
    return true;
}

void TextureStore::Bind(const std::shared_ptr<const Texture>& texture) {
    glBindTexture(GL_TEXTURE_2D, Load(texture).name);
}

TextureStore::Loaded& TextureStore::Load(const std::shared_ptr<const Texture>& texture) {
    Loaded& loaded = _textures[texture.get()];
    if (loaded.revision == texture->revision) {
        return loaded;
    }
    const bool isAsLarge = loaded.width == texture->width && loaded.height == texture->height;
    loaded.source = texture;
    loaded.revision = texture->revision;
    // A new revision replaces what a camera drew, so IsOutdated must ask for a redraw.
    loaded.contentHash = 0;
    // Repeated textures are always rebuilt, because their mipmaps must match the new pixels.
    if (isAsLarge && !texture->isRepeated && !texture->pixels.empty()) {
        UploadAll(loaded, *texture);
        return loaded;
    }
    // This frame buffer refers to the old texture; FrameOf creates another when needed.
    loaded.frame.reset();
    loaded.rows.clear();
    loaded.name = {}; // frees the old texture before the new one is allocated
    loaded.width = texture->width;
    loaded.height = texture->height;
    const bool isCoverage = texture->kind == Texture::Kind::Coverage;
    const size_t bytes = size_t{4} * texture->width * texture->height;
    const std::vector<uint8_t> clear(texture->pixels.empty() ? bytes : 0); // transparent until a camera draws to it
    gl::MakeTexture(loaded.name, isCoverage ? GL_R8 : GL_RGBA8, texture->width, texture->height, gl::Filter::Linear,
                    texture->pixels.empty() ? clear.data() : texture->pixels.data());
    if (texture->isRepeated) {
        glGenerateMipmap(GL_TEXTURE_2D);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);
    }
    // The only channel is stored as red. Shaders read it as white with that opacity, so a byte of
    // 255 gives (1, 1, 1, 1) and 0 gives (1, 1, 1, 0).
    if (isCoverage) {
        for (const GLenum part : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B}) {
            glTexParameteri(GL_TEXTURE_2D, part, GL_ONE);
        }
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    }
    return loaded;
}

bool TextureStore::IsOutdated(const std::shared_ptr<const Texture>& texture, uint64_t contentHash) {
    // The exchange comes first, so the hash is stored even if it is 0. Asking twice with hash 7
    // returns true, then false, unless the texture's revision changes in between.
    return std::exchange(Load(texture).contentHash, contentHash) != contentHash || contentHash == 0;
}

GLuint TextureStore::FrameOf(const std::shared_ptr<const Texture>& texture) {
    Loaded& loaded = Load(texture);
    // The texture's own frame buffer is only the destination for Resolve; the caller gets the
    // shared one and must bind it itself.
    if (!loaded.frame) {
        loaded.frame = std::make_unique<gl::FrameBuffer>();
        glBindFramebuffer(GL_FRAMEBUFFER, *loaded.frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, loaded.name, 0);
        gl::CheckFrameBuffer();
    }
    MakeSamples(texture->width, texture->height);
    _idleFrames = 0;
    return _samples.frame;
}

// Requires an earlier FrameOf for this texture. Copies only the corner that the texture covers, as
// the shared buffer may be larger.
void TextureStore::Resolve(const Texture& texture) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _samples.frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, *_textures.at(&texture).frame);
    glBlitFramebuffer(0, 0, texture.width, texture.height, 0, 0, texture.width, texture.height, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
}

void TextureStore::BindForReading(const Texture& texture) {
    const auto found = _textures.find(&texture);
    // An entry without a frame buffer belongs to a texture that was only uploaded or bound.
    if (found == _textures.end() || !found->second.frame) {
        throw core::InvalidOperationError("No camera has rendered to this texture yet.");
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, *found->second.frame);
}

} // namespace platform
