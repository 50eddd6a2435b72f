// Paints a picture in a way of its own: a shader, and parameters that may change in every frame.
#pragma once

#include "engine/assets/Resources.h"

#include <map>
#include <memory>
#include <string>
#include <variant>

class Digest;
class Program;
class Texture;

class Material {
public:
    // The shader is GLSL ES: its parameters as uniforms, and `vec4 Paint(vec2 uv)`, which gives a colour that
    // is multiplied by its alpha. It can read the `picture` that is drawn and the `uvArea` of its sprite
    // (left, top, right, bottom). The tint comes afterwards. A texture that is set as "picture" takes the
    // place of the one drawn.
    explicit Material(std::string shaderText) : shader(std::move(shaderText)) {}

    void Set(const std::string& parameter, float value) { parameters[parameter] = value; }
    void Set(const std::string& parameter, Vector4 value) { parameters[parameter] = value; }
    void Set(const std::string& parameter, Color value) {
        Set(parameter, Vector4{value.r, value.g, value.b, value.a});
    }
    void Set(const std::string& parameter, std::shared_ptr<Texture> value); // throws if there is none

    const std::string& Shader() const { return shader; }
    void FinishTextures() const;            // for code that paints only once
    void Apply(const Program& inUse) const; // binds its textures from the second unit on
    void AddTo(Digest& digest) const;       // all that decides how it paints

private:
    std::string shader;
    std::map<std::string, std::variant<float, Vector4, std::shared_ptr<Texture>>> parameters;
};

template <> struct AssetKind<Material> {
    static constexpr const char* Endings = ".glsl";
    static std::shared_ptr<Material> Load(const ResourceFile& file) {
        return std::make_shared<Material>(file.Text());
    }
};

// A renderer has a copy of its own, so that its parameters are for it alone.
template <> struct Field<std::shared_ptr<Material>> {
    static void Visit(Archive& archive, std::shared_ptr<Material>& material) {
        Asset<Material> shared = material;
        Field<Asset<Material>>::Visit(archive, shared);
        if (shared) material = std::make_shared<Material>(*shared);
    }
};
