// A way to paint pictures: a shader, with parameters that can change every frame.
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
    // The shader is GLSL ES code with its parameters as uniforms and a function `vec4 Paint(vec2 uv)` that
    // returns a premultiplied color. It can read the `picture` being drawn and its sprite's `uvArea` (left,
    // top, right, bottom). The tint is applied afterwards. A texture set as "picture" replaces the one being
    // drawn.
    explicit Material(std::string shaderText) : shader(std::move(shaderText)) {}

    void Set(const std::string& parameter, float value) { parameters[parameter] = value; }
    void Set(const std::string& parameter, Vector4 value) { parameters[parameter] = value; }
    void Set(const std::string& parameter, Color value) {
        Set(parameter, Vector4{value.r, value.g, value.b, value.a});
    }
    void Set(const std::string& parameter, std::shared_ptr<Texture> value); // throws if the texture is null

    const std::string& Shader() const { return shader; }
    void FinishTextures() const;            // loads its textures immediately, for code that paints only once
    void Apply(const Program& inUse) const; // binds its textures, starting at the second unit
    void AddTo(Digest& digest) const;       // adds everything that affects how it paints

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

// Each renderer gets its own copy, so changing its parameters doesn't affect the others.
template <> struct Field<std::shared_ptr<Material>> {
    static void Visit(Archive& archive, std::shared_ptr<Material>& material) {
        Asset<Material> shared = material;
        Field<Asset<Material>>::Visit(archive, shared);
        if (shared) material = std::make_shared<Material>(*shared);
    }
};
