#include "engine/physics/Touches.h"

#include "engine/base/Event.h"

Touches::Key Touches::KeyOf(const Pair& pair) {
    const Collider &first = *pair[0].collider, &second = *pair[1].collider;
    return {first.serial, second.serial, first.isTrigger || second.isTrigger};
}

void Touches::Follow(const std::vector<Pair>& pairs) {
    const auto listener = [](const Side& side) {
        const Ref<Object> object = side.collider->GetObject();
        return Listener{{side.collider, object, object->tag}, side.bodyObject};
    };
    std::map<Key, Touch> before = std::exchange(touches, {});
    for (const Pair& pair : pairs) {
        const Key key = KeyOf(pair);
        if (touches.contains(key)) continue;
        if (auto known = before.extract(key)) {
            known.mapped().isNew = false;
            touches.insert(std::move(known));
        } else {
            touches.emplace(key, Touch{{listener(pair[0]), listener(pair[1])}});
        }
    }
    for (const auto& [key, touch] : before) Tell(key, touch, Moment::Left);
    for (const auto& [key, touch] : touches) Tell(key, touch, touch.isNew ? Moment::Entered : Moment::Stayed);
}

void Touches::Tell(const Key& key, const Touch& touch, Moment moment) {
    using Hear = void (ContactHandler::*)(const Contact&);
    constexpr Hear hear[2][3] = {
        {&ContactHandler::CollisionEntered, &ContactHandler::CollisionStayed, &ContactHandler::CollisionLeft},
        {&ContactHandler::TriggerEntered, &ContactHandler::TriggerStayed, &ContactHandler::TriggerLeft}};
    const Hear call = hear[std::get<bool>(key)][int(moment)];
    for (size_t side : {0, 1}) {
        const auto& [own, bodyObject] = touch.sides[side];
        const Contact& other = touch.sides[1 - side].own;
        auto tell = [&](const Ref<Object>& object) {
            if (!object) return;
            for (const auto& handler : object->GetAll<ContactHandler>())
                if (handler && dynamic_cast<const Component&>(*handler).IsActive())
                    Guarded([&] { ((*handler).*call)(other); });
        };
        tell(own.object);
        if (!(bodyObject == own.object)) tell(bodyObject);
    }
}
