// ObjectTemplate: an authored object with all below it, of which any number of copies can be made.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Xml.h"
#include "engine/scene/Object.h"

class ObjectTemplate {
public:
    // Created and Enabled have run in the whole copy when this returns.
    Ref<Object> Instantiate(Ref<Object> parent = {}) const;
    Ref<Object> Instantiate(Vector3 position, float rotation = 0) const;

    // The stored object itself, to read components where they lie.
    const Object& Stored() const;

private:
    friend struct AssetKind<ObjectTemplate>;
    friend class ObjectBuilder;
    Held<Object> Copy() const;
    static Ref<Object> Place(const Held<Object>& copy, Ref<Object> parent);

    XmlElement root;
    std::string file;
    mutable Held<Object> stored;
    mutable bool isBeingCopied = false; // a template cannot hold itself
};
template <> struct AssetKind<ObjectTemplate> {
    static constexpr const char* Endings = ".xml";
    static std::shared_ptr<ObjectTemplate> Load(const ResourceFile& file);
};
