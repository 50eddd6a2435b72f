#include "engine/base/Log.h"
#include "engine/scene/NotCopied.h"
#include "engine/scene/Object.h"

#include <unordered_map>

namespace {

// A component's fields, as values in memory.
struct Noted {
    std::string name; // empty for list items
    std::any value;
    std::vector<Noted> members;
};

class FieldCopier : public Archive {
public:
    using Copies = std::unordered_map<const Object*, Held<Object>>; // keyed by the originals
    FieldCopier(Noted& root, const Copies& all, bool reads) : place(&root), copies(all), isReading(reads) {}

    bool IsReading() const override { return isReading; }
    bool Enter(const char* name) override {
        auto member = std::ranges::find(place->members, name, &Noted::name);
        if (isReading && member == place->members.end()) return false;
        Noted* entered = isReading ? &*member : &place->members.emplace_back(Noted{.name = name});
        way.push_back(std::exchange(place, entered));
        return true;
    }
    void Leave() override {
        place = way.back();
        way.pop_back();
    }

    void Value(bool& value) override { Pass(value); }
    void Value(int64_t& value) override { Pass(value); }
    void Value(double& value) override { Pass(value); }
    void Value(std::string& value) override { Pass(value); }
    void Value(int32_t& value, const EnumNames&) override { Pass(value); }
    void Json(std::string& text) override { Pass(text); }
    void Numbers(std::span<float> numbers, const char*) override {
        std::vector<float> all(numbers.begin(), numbers.end());
        Pass(all);
        std::ranges::copy(all, numbers.begin());
    }
    bool Null() override {
        if (!isReading) place->value = nullptr;
        return std::any_cast<std::nullptr_t>(&place->value);
    }
    bool AsItIs(std::any& value) override {
        Pass(value);
        return true;
    }

    void Record(const std::function<void()>& fields) override { fields(); }
    void List(size_t size, const std::function<void(size_t)>& entry) override {
        if (!isReading) place->members.resize(size);
        Noted* list = place;
        for (size_t i = 0; i < list->members.size(); ++i) {
            place = &list->members[i];
            entry(i);
        }
        place = list;
    }
    std::vector<std::string> Names() override {
        std::vector<std::string> names;
        for (const Noted& member : place->members) names.push_back(member.name);
        return names;
    }

    // An object's address serves as its name.
    std::string NameOf(Kept* object) override { return std::to_string(reinterpret_cast<int64_t>(object)); }
    Kept* Find(const std::string& name) override {
        int64_t address = 0;
        ParseNumber(name, address);
        auto* original = reinterpret_cast<Object*>(address);
        const auto copy = copies.find(original);
        return copy == copies.end() ? original : copy->second.Get();
    }
    void Report(const std::string& message) override { Log::Error("A copy lacks a field: {}", message); }

private:
    template <class T> void Pass(T& value) {
        if (!isReading)
            place->value = value;
        else if constexpr (std::is_same_v<T, std::any>)
            value = place->value;
        else
            value = std::any_cast<T>(place->value);
    }

    Noted* place;
    std::vector<Noted*> way;
    const Copies& copies;
    const bool isReading;
};

} // namespace

class ObjectCopier {
public:
    static Held<Object> Copy(const Object& original) {
        ObjectCopier copier;
        Held<Object> copy = copier.CopyTree(original);
        for (auto& [from, to] : copier.components) {
            Noted fields;
            FieldCopier writer(fields, copier.objects, false), reader(fields, copier.objects, true);
            from->Fields(writer);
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
        objects.emplace(&original, copy);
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

    void CopyComponent(const Held<Component>& original, Object& into) {
        if (dynamic_cast<const NotCopied*>(original.Get())) return;
        Held<Component> copy = ComponentKinds::New(original->KindName());
        if (!copy) return Log::Error("{} cannot be copied: it has no COMPONENT", original->KindName());
        copy->object = &into;
        copy->enabled = original->enabled;
        into.components.push_back(copy);
        components.emplace_back(original, copy);
    }

    FieldCopier::Copies objects;
    std::vector<std::pair<Held<Component>, Held<Component>>> components;
};

Ref<Object> Object::Copy(Ref<Object> newParent) const {
    const Held<Object> copy = ObjectCopier::Copy(*this);
    copy->Join(newParent);
    if (copy->IsActive()) copy->Wake();
    return copy;
}
