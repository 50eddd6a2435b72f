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

Vector3 Object::Position() const {
    if (!parent) return localPosition;
    const Vector2 flat = parent->ToWorld()(localPosition.Flat());
    return {flat, parent->Position().z + localPosition.z * parent->Scale().z};
}

// Nothing inside a parent with a scale of 0 has a size or a depth.
static float DivideByScale(float value, float parentScale) {
    return parentScale == 0 ? 0 : value / parentScale;
}

void Object::SetPosition(Vector3 position) {
    if (!parent) {
        localPosition = position;
        return;
    }
    const float depth = position.z - parent->Position().z;
    localPosition = {parent->ToLocal(position.Flat()), DivideByScale(depth, parent->Scale().z)};
}

// Inside a mirrored parent, turning left means turning right in the world.
static float MirrorAngle(const Object& parent, float degrees) {
    const bool isMirrored = parent.ToWorld().Determinant() < 0;
    return isMirrored ? -degrees : degrees;
}

float Object::Rotation() const {
    if (!parent) return rotation;
    return WrapAngle(parent->Rotation() + MirrorAngle(*parent, rotation));
}

void Object::SetRotation(float degrees) {
    if (parent)
        SetLocalRotation(MirrorAngle(*parent, degrees - parent->Rotation()));
    else
        SetLocalRotation(degrees);
}

Vector3 Object::Scale() const { return parent ? parent->Scale() * localScale : localScale; }

void Object::SetScale(Vector3 scale) {
    const Vector3 parentScale = parent ? parent->Scale() : Vector3(1, 1, 1);
    localScale = {DivideByScale(scale.x, parentScale.x), DivideByScale(scale.y, parentScale.y),
                  DivideByScale(scale.z, parentScale.z)};
}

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
    if (newParent && newParent->IsSelfOrBelow(*this)) {
        Log::Error("'{}' cannot move into itself", name);
        return;
    }
    Held<Object> self(this); // without this, the object would end when its old parent lets go of it
    const Vector3 worldPosition = Position(), worldScale = Scale();
    const float worldRotation = Rotation();
    const bool wasActive = IsActive();

    std::erase(Siblings(), self);
    Join(newParent);
    if (keep == Keep::World) {
        SetPosition(worldPosition);
        SetRotation(worldRotation);
        SetScale(worldScale);
    }

    // By index, since a component may add others to the object in ParentChanged.
    for (size_t i = 0; i < components.size(); ++i) components[i]->ParentChanged(keep == Keep::World);
    const bool isActive = IsActive();
    if (wasActive && !isActive) Sleep();
    if (!wasActive && isActive) Wake();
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
    Held<Object> self(this); // without this, erasing the object from the list would end it
    std::erase(siblings, self);
    siblings.insert(siblings.begin() + ptrdiff_t(std::min(index, siblings.size())), self);
}

bool Object::IsSelfOrBelow(const Object& ancestor) const {
    return this == &ancestor || (parent && parent->IsSelfOrBelow(ancestor));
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
    if (active == on) return;
    active = on;
    const bool isParentActive = !parent || parent->IsActive();
    if (!isParentActive) return; // below an inactive parent, the object is off either way
    if (on)
        Wake();
    else
        Sleep();
}

bool Object::IsActive() const { return active && IsAlive() && (!parent || parent->IsActive()); }

bool Object::VisitOwn(const Visitor& visitor) const {
    for (auto& component : components)
        if (component->IsAlive() && visitor(*component)) return true;
    return false;
}

bool Object::VisitTree(Among among, const Visitor& visitor) const {
    const bool isIncluded = active || among == Among::All;
    if (!IsAlive() || !isIncluded) return false;
    if (VisitOwn(visitor)) return true;
    for (auto& child : children)
        if (child->VisitTree(among, visitor)) return true;
    return false;
}

std::vector<Held<Component>> Object::ComponentsInTree(Among among) const {
    std::vector<Held<Component>> found;
    VisitTree(among, [&](Component& component) {
        found.emplace_back(&component);
        return false;
    });
    return found;
}

void Object::Wake() { Wake(ComponentsInTree(Among::Active)); }

// All of them are Prepared before the first one's Created, which may already use the others.
void Object::Wake(const std::vector<Held<Component>>& woken) {
    for (auto& component : woken)
        if (component->IsActive()) Guarded([&] { component->Prepared(); });
    for (auto& component : woken) component->Wake();
}

void Object::Sleep() {
    for (auto& component : ComponentsInTree(Among::All)) component->Sleep();
}

void Object::Finish() {
    for (auto& component : components) component->Finish();
    for (auto& child : children) child->Finish();
}

void Object::Leave() {
    if (parent || scene) std::erase(Siblings(), this);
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
    const std::vector<Held<Component>> componentsInTree = ComponentsInTree(Among::All);
    // Ends the objects first: with every Ref to them null, the callbacks below can't add anything to them.
    EndWithChildren();
    for (auto& component : componentsInTree) {
        component->Sleep(); // a component is awake if a Disabled callback has activated the object again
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

static std::vector<Ref<Script>> ScriptsWithin(Object& object, Object::Reach reach) {
    if (reach == Object::Reach::Self) return object.GetAll<Script>();
    if (reach == Object::Reach::Below) return object.GetAllBelow<Script>();
    std::vector<Ref<Script>> scripts;
    for (Ref<Object> ancestor = &object; ancestor; ancestor = ancestor->Parent())
        for (auto& script : ancestor->GetAll<Script>()) scripts.push_back(script);
    return scripts;
}

void Object::Send(const std::string& message, const std::any& argument, Reach reach, bool required) {
    bool isHandled = false;
    for (auto& script : ScriptsWithin(*this, reach)) {
        const bool isActive = script && script->GetObject() && script->GetObject()->IsActive();
        if (!isActive) continue;
        const Messages::Call* call = script->Handlers().Find(message);
        if (!call) continue;
        isHandled = true;
        Guarded([&] { (*call)(*script, argument); });
    }
    if (required && !isHandled) Log::Error("'{}' has no script that handles {}", name, message);
}
