#include "engine/physics/ContactTracker.h"

#include "engine/base/Event.h"

ContactTracker::Key ContactTracker::KeyOf(const Pair& pair) {
    const Collider &first = *pair[0].collider, &second = *pair[1].collider;
    return {first.serial, second.serial, first.isTrigger || second.isTrigger};
}

ContactTracker::Listener ContactTracker::ListenerFor(const Side& side) {
    const Ref<Object> object = side.collider->GetObject();
    return {{side.collider, object, object->tag}, side.bodyObject};
}

void ContactTracker::Update(const std::vector<Pair>& pairs) {
    std::map<Key, Touch> previous = std::exchange(touches, {});
    for (const Pair& pair : pairs) {
        const Key key = KeyOf(pair);
        if (touches.contains(key)) continue;
        // If the touch continues, it moves from `previous` to `touches`.
        if (auto continued = previous.extract(key)) {
            continued.mapped().isNew = false;
            touches.insert(std::move(continued));
        } else {
            touches.emplace(key, Touch{{ListenerFor(pair[0]), ListenerFor(pair[1])}});
        }
    }
    // Only touches that have ended are still in `previous`.
    for (const auto& [key, touch] : previous) NotifyBoth(touch, key.isTrigger, Moment::Left);
    for (const auto& [key, touch] : touches)
        NotifyBoth(touch, key.isTrigger, touch.isNew ? Moment::Entered : Moment::Stayed);
}

void ContactTracker::NotifyBoth(const Touch& touch, bool isTrigger, Moment moment) {
    const auto& [first, second] = touch.sides;
    NotifyListener(first, second.own, isTrigger, moment);
    NotifyListener(second, first.own, isTrigger, moment);
}

void ContactTracker::NotifyListener(const Listener& listener, const Contact& other, bool isTrigger,
                                    Moment moment) {
    const Ref<Object>& object = listener.own.object;
    NotifyObject(object, other, isTrigger, moment);
    const bool isBodyOnOtherObject = !(listener.bodyObject == object);
    if (isBodyOnOtherObject) NotifyObject(listener.bodyObject, other, isTrigger, moment);
}

void ContactTracker::NotifyObject(const Ref<Object>& object, const Contact& other, bool isTrigger,
                                  Moment moment) {
    if (!object) return;
    for (const auto& handler : object->GetAll<ContactHandler>())
        if (handler && dynamic_cast<const Component&>(*handler).IsActive())
            Guarded([&] { NotifyHandler(*handler, other, isTrigger, moment); });
}

void ContactTracker::NotifyHandler(ContactHandler& handler, const Contact& other, bool isTrigger,
                                   Moment moment) {
    if (isTrigger) {
        if (moment == Moment::Entered) handler.TriggerEntered(other);
        if (moment == Moment::Stayed) handler.TriggerStayed(other);
        if (moment == Moment::Left) handler.TriggerLeft(other);
    } else {
        if (moment == Moment::Entered) handler.CollisionEntered(other);
        if (moment == Moment::Stayed) handler.CollisionStayed(other);
        if (moment == Moment::Left) handler.CollisionLeft(other);
    }
}
