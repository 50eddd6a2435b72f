#include "engine/scene/ObjectTemplate.h"

#include "engine/scene/ObjectBuilder.h"

Held<Object> ObjectTemplate::Copy() const {
    struct ResetAtEnd { // even if building throws an exception
        bool& flag;
        ~ResetAtEnd() { flag = false; }
    };
    isBeingCopied = true;
    const ResetAtEnd reset{isBeingCopied};
    return ObjectBuilder::Build(root, file);
}

Ref<Object> ObjectTemplate::Instantiate(Ref<Object> parent) const { return AddToScene(Copy(), parent); }

Ref<Object> ObjectTemplate::Instantiate(Vector3 position, float rotation) const {
    Held<Object> copy = Copy();
    copy->localPosition = position;
    copy->SetLocalRotation(rotation);
    return AddToScene(copy, /*parent=*/{});
}

Ref<Object> ObjectTemplate::AddToScene(const Held<Object>& copy, Ref<Object> parent) {
    copy->Join(parent);
    if (copy->IsActive()) copy->Wake();
    return copy;
}

const Object& ObjectTemplate::Prototype() const {
    if (!stored) stored = Copy();
    return *stored;
}

std::shared_ptr<ObjectTemplate> AssetKind<ObjectTemplate>::Load(const ResourceFile& file) {
    auto root = ParseXml(file.Text(), file.path);
    if (!root || root->name != "Object") return nullptr;
    auto made = std::make_shared<ObjectTemplate>();
    made->root = std::move(*root);
    made->file = file.path;
    return made;
}
