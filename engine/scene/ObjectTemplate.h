// ObjectTemplate: an authored object and everything below it, which can be copied any number of times.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Xml.h"
#include "engine/scene/Object.h"

class ObjectTemplate {
public:
    // By the time this returns, Created and Enabled have run for the whole copy.
    Ref<Object> Instantiate(Ref<Object> parent = {}) const;
    Ref<Object> Instantiate(Vector3 position, float rotation = 0) const;

    // The stored object itself, for reading its components without a copy.
    const Object& Prototype() const;

private:
    friend struct AssetKind<ObjectTemplate>;
    friend class ObjectBuilder;
    Held<Object> Copy() const;
    static Ref<Object> AddToScene(const Held<Object>& copy, Ref<Object> parent);

    XmlElement root;
    std::string file;
    mutable Held<Object> stored;        // for Prototype, which makes it when first called
    mutable bool isBeingCopied = false; // lets ObjectBuilder notice a template that contains itself
};
template <> struct AssetKind<ObjectTemplate> {
    static constexpr const char* Endings = ".xml";
    static std::shared_ptr<ObjectTemplate> Load(const ResourceFile& file);
};
