#include "engine/draw/Material.h"
#include "engine/draw/Digest.h"
#include "engine/draw/Program.h"
#include "engine/draw/Texture.h"

#include <GLES3/gl3.h>
#include <fmt/format.h>

#include <stdexcept>

void Material::Set(const std::string& parameter, std::shared_ptr<Texture> value) {
    if (!value) throw std::invalid_argument(fmt::format("A material's '{}' needs a texture", parameter));
    parameters[parameter] = std::move(value);
}

void Material::FinishTextures() const {
    for (const auto& [name, value] : parameters)
        if (auto texture = std::get_if<std::shared_ptr<Texture>>(&value)) (*texture)->Finish();
}

void Material::Apply(const Program& program) const {
    int textureUnit = 0; // the first unit has the picture being drawn
    glUniform1i(program.Uniform("picture"), textureUnit);
    for (const auto& [name, value] : parameters) {
        int uniform = program.Uniform(name.c_str());
        if (auto number = std::get_if<float>(&value)) {
            glUniform1f(uniform, *number);
        } else if (auto vector = std::get_if<Vector4>(&value)) {
            glUniform4f(uniform, vector->x, vector->y, vector->z, vector->w);
        } else {
            textureUnit++;
            // The unit has to be active before Handle is called, which may load a picture and bind it. On the
            // first unit, it would replace the picture being drawn.
            glActiveTexture(GLenum(GL_TEXTURE0 + textureUnit));
            glBindTexture(GL_TEXTURE_2D, std::get<std::shared_ptr<Texture>>(value)->Handle());
            glUniform1i(uniform, textureUnit);
        }
    }
    glActiveTexture(GL_TEXTURE0);
}

void Material::AddTo(Digest& digest) const {
    digest.Add(shader);
    for (const auto& [name, value] : parameters) {
        digest.Add(name);
        if (auto texture = std::get_if<std::shared_ptr<Texture>>(&value)) {
            (*texture)->Request(); // may draw the texture, which changes its ContentsId
            digest.Add((*texture)->ContentsId());
        } else if (auto number = std::get_if<float>(&value)) {
            digest.Add(*number);
        } else {
            digest.Add(std::get<Vector4>(value));
        }
    }
}
