#include "engine/base/Log.h"
#include "engine/scene/NotCopied.h"
#include "engine/scene/Object.h"

#include <unordered_map>

namespace {

// A field of a component, as a value in memory.
struct CopiedField {
    std::string name; // empty for list items
    std::any value;
    std::vector<CopiedField> members;
};

// Writes a component's fields to memory, or reads them from there into the component's copy.
class FieldCopier : public Archive {
public:
    enum class Mode { Write, Read };
    using Copies = std::unordered_map<const Object*, Held<Object>>; // keyed by the originals
    FieldCopier(Mode mode, CopiedField& root, const Copies& madeCopies)
        : isReading(mode == Mode::Read), current(&root), copies(madeCopies) {}

    bool IsReading() const override { return isReading; }
    bool Enter(const char* name) override {
        CopiedField* member = isReading ? FindMember(name) : AddMember(name);
        if (!member) return false;
        parents.push_back(current);
        current = member;
        return true;
    }
    void Leave() override {
        current = parents.back();
        parents.pop_back();
    }

    void Value(bool& value) override { Copy(value); }
    void Value(int64_t& value) override { Copy(value); }
    void Value(double& value) override { Copy(value); }
    void Value(std::string& value) override { Copy(value); }
    void Value(int32_t& value, const EnumNames&) override { Copy(value); }
    void Json(std::string& text) override { Copy(text); }
    void Numbers(std::span<float> numbers, const char*) override {
        std::vector<float> copied(numbers.begin(), numbers.end());
        Copy(copied);
        std::ranges::copy(copied, numbers.begin()); // changes them only when reading
    }
    bool Null() override {
        if (!isReading) current->value = nullptr;
        return current->value.type() == typeid(std::nullptr_t);
    }
    bool TryCopy(std::any& value) override {
        Copy(value);
        return true;
    }

    void Record(const std::function<void()>& fields) override { fields(); }
    void List(size_t size, const std::function<void(size_t)>& entry) override {
        CopiedField* list = current;
        if (!isReading) list->members.resize(size);
        for (size_t i = 0; i < list->members.size(); ++i) {
            current = &list->members[i];
            entry(i);
        }
        current = list;
    }
    std::vector<std::string> Names() override {
        std::vector<std::string> names;
        for (auto& member : current->members) names.push_back(member.name);
        return names;
    }

    // Several objects may have the same name. So NameOf and Find use an object's address instead, in digits.
    std::string NameOf(Kept* object) override { return std::to_string(reinterpret_cast<int64_t>(object)); }
    Kept* Find(const std::string& name) override {
        int64_t address = 0;
        ParseNumber(name, address);
        auto* original = reinterpret_cast<Object*>(address);
        const auto copy = copies.find(original);
        // Objects outside the copied tree are shared.
        return copy == copies.end() ? original : copy->second.Get();
    }
    void Report(const std::string& message) override { Log::Error("A copy lacks a field: {}", message); }

private:
    CopiedField* AddMember(const char* name) {
        current->members.push_back({.name = name});
        return &current->members.back();
    }
    CopiedField* FindMember(const char* name) {
        for (auto& member : current->members)
            if (member.name == name) return &member;
        return nullptr;
    }

    // Writes the value to the current field, or reads it from there.
    template <class T> void Copy(T& value) {
        if (!isReading)
            current->value = value;
        else if constexpr (std::is_same_v<T, std::any>)
            value = current->value;
        else
            value = std::any_cast<T>(current->value);
    }

    const bool isReading;
    CopiedField* current;
    std::vector<CopiedField*> parents; // the fields around the current one
    const Copies& copies;
};

} // namespace

class ObjectCopier {
public:
    static Held<Object> Copy(const Object& original) {
        ObjectCopier copier;
        Held<Object> copy = copier.CopyTree(original);
        // Fields may refer to any of the objects, so they're copied last.
        for (auto& [from, to] : copier.copiedComponents) {
            CopiedField fields;
            FieldCopier writer(FieldCopier::Mode::Write, fields, copier.copiedObjects);
            from->Fields(writer);
            FieldCopier reader(FieldCopier::Mode::Read, fields, copier.copiedObjects);
            to->Fields(reader);
        }
        return copy;
    }

private:
    Held<Object> CopyTree(const Object& original) {
        Held<Object> copy = Make<Object>();
        copy->name = original.name;
        copy->tag = original.tag;
        copy->layer = original.layer;
        copy->active = original.active;
        copy->localPosition = original.localPosition;
        copy->localScale = original.localScale;
        copy->rotation = original.rotation;
        copiedObjects.emplace(&original, copy);
        for (const auto& component : original.components)
            if (component->IsAlive()) CopyComponent(component, *copy);
        for (const auto& child : original.children) {
            if (!child->IsAlive()) continue;
            Held<Object> below = CopyTree(*child);
            below->parent = copy;
            copy->children.push_back(below);
        }
        return copy;
    }

    // Adds a component of the same kind. Copy sets its fields later.
    void CopyComponent(const Held<Component>& original, Object& into) {
        if (dynamic_cast<const NotCopied*>(original.Get())) return;
        Held<Component> copy = ComponentKinds::New(original->KindName());
        if (!copy) return Log::Error("{} cannot be copied: it has no COMPONENT", original->KindName());
        copy->object = &into;
        copy->enabled = original->enabled;
        into.components.push_back(copy);
        copiedComponents.emplace_back(original, copy);
    }

    // Each original with its copy.
    FieldCopier::Copies copiedObjects;
    std::vector<std::pair<Held<Component>, Held<Component>>> copiedComponents;
};

Ref<Object> Object::Copy(Ref<Object> newParent) const {
    const Held<Object> copy = ObjectCopier::Copy(*this);
    copy->Join(newParent);
    if (copy->IsActive()) copy->Wake();
    return copy;
}
