#include "platform/drawing/TextureStore.h"

namespace platform {

constexpr int LongestRest = 300; // frames; a picture that moves again must not wait for memory

static void FillAnew(GLuint name, const Texture& texture) {
    glBindTexture(GL_TEXTURE_2D, name);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, texture.width, texture.height,
                    texture.kind == Texture::Kind::Coverage ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE,
                    texture.pixels.data());
}

void TextureStore::Clean() {
    std::erase_if(_textures, [](const auto& texture) { return texture.second.source.expired(); });
    std::erase_if(_samples, [](const auto& samples) { return samples.second.restedFrames > LongestRest; });
    for (auto& [size, samples] : _samples) {
        ++samples.restedFrames;
    }
}

void TextureStore::Bind(const std::shared_ptr<const Texture>& texture) {
    glBindTexture(GL_TEXTURE_2D, Load(texture).shown.name);
}

TextureStore::Loaded& TextureStore::Load(const std::shared_ptr<const Texture>& texture) {
    Loaded& loaded = _textures[texture.get()];
    if (loaded.revision == texture->revision) {
        return loaded;
    }
    if (loaded.revision >= 0) {
        loaded.frame.reset();
        std::swap(loaded.shown, loaded.last); // nobody waits for the last frame
    }
    loaded.source = texture;
    loaded.revision = texture->revision;
    loaded.looks = 0;
    Stored& shown = loaded.shown;
    const bool isAsLarge = shown.width == texture->width && shown.height == texture->height;
    if (isAsLarge && !texture->isRepeated && !texture->pixels.empty()) {
        FillAnew(shown.name, *texture);
        return loaded;
    }
    shown = {.width = texture->width, .height = texture->height};
    if (loaded.last.width != texture->width || loaded.last.height != texture->height) {
        loaded.last = {};
    }
    const bool isCoverage = texture->kind == Texture::Kind::Coverage;
    gl::MakeTexture(shown.name, isCoverage ? GL_R8 : GL_RGBA8, texture->width, texture->height, gl::Filter::Linear,
                    texture->pixels.empty() ? nullptr : texture->pixels.data());
    if (texture->isRepeated) {
        glGenerateMipmap(GL_TEXTURE_2D);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);
    }
    if (isCoverage) {
        for (const GLenum part : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B}) {
            glTexParameteri(GL_TEXTURE_2D, part, GL_ONE);
        }
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    }
    return loaded;
}

bool TextureStore::IsOutdated(const std::shared_ptr<const Texture>& texture, uint64_t looks) {
    return std::exchange(Load(texture).looks, looks) != looks || looks == 0;
}

GLuint TextureStore::FrameOf(const std::shared_ptr<const Texture>& texture) {
    Loaded& loaded = Load(texture);
    if (!loaded.frame) {
        loaded.frame = std::make_unique<gl::FrameBuffer>();
        glBindFramebuffer(GL_FRAMEBUFFER, *loaded.frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, loaded.shown.name, 0);
        gl::CheckFrameBuffer();
    }
    const auto [found, isFirst] = _samples.try_emplace({texture->width, texture->height});
    Samples& samples = found->second;
    if (isFirst) {
        glBindFramebuffer(GL_FRAMEBUFFER, samples.frame);
        gl::AttachSamples(samples.colors, GL_RGBA8, texture->width, texture->height);
        gl::AttachSamples(samples.depths, GL_DEPTH24_STENCIL8, texture->width, texture->height);
        gl::CheckFrameBuffer();
    }
    samples.restedFrames = 0;
    return samples.frame;
}

void TextureStore::Resolve(const Texture& texture) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _samples.at({texture.width, texture.height}).frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, *_textures.at(&texture).frame);
    glBlitFramebuffer(0, 0, texture.width, texture.height, 0, 0, texture.width, texture.height, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
}

} // namespace platform
