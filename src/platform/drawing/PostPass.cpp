/*
 * Draws the picture of the world through a lens, with a single triangle for the whole viewport.
 * Frame must come first: it makes the textures that the world is drawn into, and stores the size
 * that Show relies on. With depth of field, Show first fills a soft picture of half the size. It
 * then draws the result with a shader variant that is compiled when its combination of effects is
 * first needed.
 */
#include "platform/drawing/PostPass.h"

#include "platform/drawing/ScreenShaders.h"

#include <cmath>

namespace platform {

PostPass::PostPass(int blurSamples)
    : _blurSamples(blurSamples),
      _softProgram({shaders::FullVertex}, {shaders::ViewPoint, shaders::Focus, shaders::SoftFragment}) {
    std::vector<Vector2> places;
    for (int i = 0; i < blurSamples; ++i) {
        constexpr float Turn = 2.4f; // radians; spreads the samples evenly
        // The square root gives each sample the same share of the disc's area; without it, they
        // would crowd in the middle. With 4 samples, the distances are 0.35, 0.61, 0.79 and 0.94.
        const float away = std::sqrt((static_cast<float>(i) + 0.5f) / static_cast<float>(blurSamples));
        const float angle = Turn * static_cast<float>(i);
        places.push_back({away * std::cos(angle), away * std::sin(angle)});
    }
    _softProgram.Use();
    // There must be at least one sample, or `front` has nothing to refer to.
    glUniform2fv(_softProgram["places"], blurSamples, &places.front().x);
}

GLuint PostPass::Frame(int width, int height) {
    if (width != _width || height != _height) {
        _width = width;
        _height = height;
        gl::MakeWorldFrame(_frame, _colors, _depths, width, height);
        glBindFramebuffer(GL_FRAMEBUFFER, _softFrame);
        // Rounded up, so that a side of one pixel doesn't become zero. The viewport in DrawSoft
        // must match.
        gl::AttachTexture(_soft, GL_RGBA8, (width + 1) / 2, (height + 1) / 2, gl::Filter::Linear);
        gl::CheckFrameBuffer();
    }
    return _frame;
}

void PostPass::Show(const PostEffects& effects, const std::optional<CameraView>& lastCamera,
                    const Projection& projection, GLuint frame, std::optional<GLuint> depths) {
    const CameraView& camera = projection.camera;
    // Without a last camera the current one stands in, so that the view doesn't seem to have
    // moved.
    const Projection last(lastCamera.value_or(camera), projection.size);
    const core::Matrix4 toWorld = core::MatrixUtility::Transformation({1, 1, 1}, camera.rotation, camera.position);
    const GLuint seen = depths.value_or(_depths);
    if (effects.blur > 0) {
        // This must precede the binding of `frame`, since it sets its own frame buffer and
        // viewport.
        DrawSoft(projection, effects, seen);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, _width, _height);
    const gl::Program& program = ProgramFor(effects);
    UseLens(program, projection, effects, seen);
    gl::Set(program["soft"], 2, _soft);
    gl::Set(program["toLast"], toWorld * last.viewProjection);
    glUniform1f(program["motion"], effects.motionBlur);
    glUniform2f(program["bend"], effects.distortion, effects.fringes);
    glUniform2f(program["mood"], effects.vignette, effects.greyness);
    glUniform3f(program["tint"], effects.tint.r, effects.tint.g, effects.tint.b);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

const gl::Program& PostPass::ProgramFor(const PostEffects& effects) {
    std::string options;
    size_t index = 0;
    for (const auto& [isWanted, name] :
         {std::pair(effects.blur > 0, "FOCUS"), {effects.motionBlur > 0, "MOTION"}, {effects.fringes > 0, "FRINGES"}}) {
        // Each effect is a binary digit: blur and fringes without motion give 101, which is index
        // 5. One more effect here would need twice as many slots in `_programs`.
        index = 2 * index + isWanted;
        options += isWanted ? std::string("#define ") + name + "\n" : "";
    }
    std::unique_ptr<gl::Program>& program = _programs[index];
    if (!program) {
        program = std::make_unique<gl::Program>(
            std::initializer_list<const char*>{shaders::FullVertex},
            std::initializer_list<const char*>{shaders::ViewPoint, shaders::Focus, shaders::PostFragment}, options);
    }
    return *program;
}

void PostPass::DrawSoft(const Projection& projection, const PostEffects& effects, GLuint depths) {
    glBindFramebuffer(GL_FRAMEBUFFER, _softFrame);
    glViewport(0, 0, (_width + 1) / 2, (_height + 1) / 2);
    UseLens(_softProgram, projection, effects, depths);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void PostPass::UseLens(const gl::Program& program, const Projection& projection, const PostEffects& effects,
                       GLuint depths) {
    glBindVertexArray(_emptyArray);
    program.Use();
    gl::Set(program["depths"], 0, depths);
    gl::Set(program["colors"], 1, _colors);
    glUniform2f(program["lens"], projection.x, projection.y);
    glUniform2f(program["planes"], projection.camera.nearest, projection.camera.farthest);
    glUniform1f(program["depth"], 0);
    glUniform3f(program["focus"], effects.blur, effects.sharpUntil, effects.blurredFrom);
    glUniform1i(program["looks"], _blurSamples);
}

} // namespace platform
