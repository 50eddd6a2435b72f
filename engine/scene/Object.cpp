#include "engine/scene/Object.h"

#include "engine/base/Log.h"
#include "engine/scene/Graveyard.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Script.h"

#include <algorithm>

Ref<Object> Object::New(std::string name, Ref<Object> parent) {
    Held<Object> made = Make<Object>();
    made->name = std::move(name);
    made->Join(parent);
    return made;
}

// 0 if the parent's scale is 0.
static float Share(float whole, float part) { return part == 0 ? 0 : whole / part; }

Vector3 Object::Position() const {
    return parent ? Vector3(parent->ToWorld()(localPosition.Flat()),
                            parent->Position().z + localPosition.z * parent->Scale().z)
                  : localPosition;
}

void Object::SetPosition(Vector3 position) {
    if (!parent) return void(localPosition = position);
    localPosition = {parent->ToLocal(position.Flat()),
                     Share(position.z - parent->Position().z, parent->Scale().z)};
}

// Inside a mirrored parent, turning left means turning right in the world.
static float TurnedBy(const Object& parent, float degrees) {
    return parent.ToWorld().Determinant() < 0 ? -degrees : degrees;
}

float Object::Rotation() const {
    return parent ? WrapAngle(parent->Rotation() + TurnedBy(*parent, rotation)) : rotation;
}

void Object::SetRotation(float degrees) {
    SetLocalRotation(parent ? TurnedBy(*parent, degrees - parent->Rotation()) : degrees);
}

Vector3 Object::Scale() const { return parent ? parent->Scale() * localScale : localScale; }

Affine Object::ToParent() const {
    return Affine::Move(localPosition.Flat()) * Affine::Turn(rotation) * Affine::Scale(localScale.Flat());
}

Affine Object::ToWorld() const { return parent ? parent->ToWorld() * ToParent() : ToParent(); }

std::vector<Held<Object>>& Object::Siblings() const {
    if (parent) return parent->children;
    if (scene) return scene->roots;
    ThrowMissing("Scene");
}

void Object::Join(const Ref<Object>& newParent) {
    parent = newParent;
    scene = parent ? nullptr : Scenes::Active();
    Siblings().emplace_back(this);
}

void Object::SetParent(Ref<Object> newParent, Keep keep) {
    if (newParent == parent) return;
    if (newParent && newParent->IsBelow(*this)) {
        Log::Error("'{}' cannot move into itself", name);
        return;
    }
    Held<Object> self(this);
    Vector3 position = Position(), scale = Scale();
    float turned = Rotation();
    bool wasActive = IsActive();

    std::erase(Siblings(), self);
    Join(newParent);
    if (keep == Keep::World) {
        SetPosition(position);
        SetRotation(turned);
        Vector3 around = parent ? parent->Scale() : Vector3(1, 1, 1);
        localScale = {Share(scale.x, around.x), Share(scale.y, around.y), Share(scale.z, around.z)};
    }
    for (size_t i = 0; i < components.size(); ++i) components[i]->ParentChanged(keep == Keep::World);
    if (wasActive != IsActive()) {
        if (wasActive)
            Sleep();
        else
            Wake();
    }
}

std::vector<Ref<Object>> Object::Children() const {
    std::vector<Ref<Object>> alive;
    for (auto& child : children)
        if (child->IsAlive()) alive.push_back(child);
    return alive;
}

Ref<Object> Object::Child(size_t index) const {
    return index < children.size() ? Ref<Object>(children[index]) : Ref<Object>();
}

size_t Object::SiblingIndex() const {
    auto& siblings = Siblings();
    return size_t(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetSiblingIndex(size_t index) {
    auto& siblings = Siblings();
    Held<Object> self(this);
    std::erase(siblings, self);
    siblings.insert(siblings.begin() + ptrdiff_t(std::min(index, siblings.size())), self);
}

bool Object::IsBelow(const Object& ancestor) const {
    return this == &ancestor || (parent && parent->IsBelow(ancestor));
}

Ref<Object> Object::Find(std::string_view nameBelow) const {
    for (auto& child : children) {
        if (!child->IsAlive()) continue;
        if (child->name == nameBelow) return child;
        if (Ref<Object> found = child->Find(nameBelow)) return found;
    }
    return {};
}

void Object::SetActive(bool on) {
    if (std::exchange(active, on) == on || (parent && !parent->IsActive())) return;
    if (on)
        Wake();
    else
        Sleep();
}

bool Object::IsActive() const { return active && IsAlive() && (!parent || parent->IsActive()); }

bool Object::VisitOwn(const See& see) const {
    for (size_t i = 0; i < components.size(); ++i)
        if (components[i]->IsAlive() && see(*components[i])) return true;
    return false;
}

bool Object::VisitBelow(Among among, const See& see) const {
    if (!IsAlive() || (among == Among::Active && !active)) return false;
    if (VisitOwn(see)) return true;
    for (size_t i = 0; i < children.size(); ++i)
        if (children[i]->VisitBelow(among, see)) return true;
    return false;
}

// Callbacks may change the tree, so this lists the components up front.
std::vector<Held<Component>> Object::NoteBelow(Among among) const {
    std::vector<Held<Component>> noted;
    VisitBelow(among, [&](Component& component) {
        noted.emplace_back(&component);
        return false;
    });
    return noted;
}

void Object::Wake() { Wake(NoteBelow(Among::Active)); }

void Object::Wake(const std::vector<Held<Component>>& all) {
    for (auto& component : all)
        if (component->IsActive()) Guarded([&] { component->Prepared(); });
    for (auto& component : all) component->Wake();
}

void Object::Sleep() {
    for (auto& component : NoteBelow(Among::All)) component->Sleep();
}

void Object::Finish() {
    for (auto& component : components) component->Finish();
    for (auto& child : children) child->Finish();
}

void Object::Leave() {
    if (parent.Get() || scene) std::erase(Siblings(), this);
}

void Object::Attach(Held<Component> component) {
    component->object = this;
    components.push_back(component);
    if (IsActive()) Wake({component});
}

void Object::EndWithChildren() {
    End();
    for (auto& child : children) child->EndWithChildren();
}

void Object::Destroy() {
    if (!IsAlive()) return;
    Held<Object> self(this);
    active = false;
    Sleep();
    if (!IsAlive()) return; // one of its scripts destroyed it while being switched off
    auto all = NoteBelow(Among::All);
    EndWithChildren(); // from here on, nothing can change the tree
    for (auto& component : all) {
        component->Sleep(); // in case it was woken in the meantime
        component->End();
    }
    Graveyard::Bury(self);
}

void Object::Destroy(Component& component) {
    if (!component.IsAlive()) return;
    Held<Component> self(&component);
    component.Sleep();
    component.End();
    Graveyard::Bury(self);
}

static Task<> DestroyLater(Ref<Object> object, double seconds) {
    co_await Wait{.seconds = seconds};
    if (object) object->Destroy();
}

void Object::DestroyAfter(double seconds) { DestroyLater(this, seconds).Forget(); }

void Object::DestroyChildren() {
    for (auto& child : Children())
        if (child) child->Destroy();
}

void Object::Send(const std::string& message, const std::any& argument, Reach reach, bool required) {
    std::vector<Ref<Script>> scripts;
    if (reach == Reach::Below)
        scripts = GetAllBelow<Script>();
    else
        for (Ref<Object> at = this; at; at = reach == Reach::Ancestors ? at->parent : Ref<Object>())
            for (auto& script : at->GetAll<Script>()) scripts.push_back(script);
    bool heard = false;
    for (auto& script : scripts) {
        if (!script || !script->GetObject() || !script->GetObject()->IsActive()) continue;
        const Messages::Call* call = script->Handlers().Find(message);
        if (!call) continue;
        heard = true;
        Guarded([&] { (*call)(*script, argument); });
    }
    if (required && !heard) Log::Error("'{}' has no script that handles {}", name, message);
}
