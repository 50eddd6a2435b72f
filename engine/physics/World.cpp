// World: where bodies fall, bounce and touch, in fixed steps. Box2D does the work, and is told before each
// step what scripts have changed in the components.
//
// Steps and frames differ in length. For smooth movement, a frame shows bodies between their positions before
// and after the last step.

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Maths.h"
#include "engine/base/Singletons.h"
#include "engine/physics/Body.h"
#include "engine/physics/ContactHandler.h"
#include "engine/physics/ContactTracker.h"
#include "engine/physics/ConvexPieces.h"
#include "engine/physics/Hinge.h"
#include "engine/physics/Physics.h"

#include <box2d/box2d.h>

#include <map>
#include <unordered_map>

namespace {

constexpr float Gravity = 9.81f;
constexpr float TurningDrag = 0.05f; // the fraction of its spin a body loses per second

constexpr int OnlyChild = 0; // Box2D's index for the single part of a circle or polygon

b2Vec2 ToB2(Vector2 vector) { return {vector.x, vector.y}; }
Vector2 FromB2(b2Vec2 vector) { return {vector.x, vector.y}; }

b2BodyType TypeFor(BodyKind kind) {
    if (kind == BodyKind::Dynamic) return b2_dynamicBody;
    return kind == BodyKind::Kinematic ? b2_kinematicBody : b2_staticBody;
}

struct Pose {
    Vector2 position;
    float degrees = 0;
    bool operator==(const Pose&) const = default;
};

Pose PoseOf(const Object& object) { return {object.Position().Flat(), object.Rotation()}; }

size_t DepthInTree(const Object& object) {
    size_t depth = 0;
    for (Ref<Object> parent = object.Parent(); parent; parent = parent->Parent()) ++depth;
    return depth;
}

bool IsDynamic(const b2Fixture& fixture) { return fixture.GetBody()->GetType() == b2_dynamicBody; }

// Calls `found` for everything near the fixture.
template <class F> void FindAround(const b2World& world, const b2Fixture& fixture, F found) {
    struct Query : b2QueryCallback {
        explicit Query(F& f) : found(f) {}
        bool ReportFixture(b2Fixture* other) override {
            found(*other);
            return true;
        }
        F& found;
    } query(found);
    world.QueryAABB(&query, fixture.GetAABB(OnlyChild));
}

} // namespace

class World : b2ContactFilter {
public:
    static World& I() { return Single<World>(); }
    World();

    void BeginStep(); // before scripts, so they see true positions
    void Advance();
    void ShowBetweenSteps();

private:
    // Something that moves as a unit, if at all: a Body and its colliders, or a collider without a Body.
    struct SimulatedBody {
        Ref<Object> object;
        b2Body* boxBody = nullptr; // what Box2D calls a body
        Body* component = nullptr; // component and hinge as of this step
        const Hinge* hinge = nullptr;
        b2Joint* joint = nullptr;
        Vector2 jointAnchor;
        Pose previous, current;       // before and after the last step
        Pose shownPose;               // where World last put the object; if it's elsewhere, a script moved it
        bool wasMovedByScript = true; // since the last UpdateHinge
        bool isBetweenSteps = false;  // whether the object is shown between `previous` and `current`
        size_t depthInTree = 0;       // how many objects are above it
        int lastSeenStep = 0;         // the last step in which the component existed
    };
    struct SimulatedCollider {
        struct Properties {
            bool isTrigger = false;
            float friction = 0, bounce = 0;
            std::string layer;
            bool operator==(const Properties&) const = default;
        };
        Collider* component = nullptr;
        SimulatedBody* body = nullptr;
        Collider::Shape shape = {}; // in the body's space
        Properties properties = {};
        std::vector<b2Fixture*> fixtures = {}; // a circle or convex pieces
        int lastSeenStep = 0;
    };
    using BodiesByObject = std::unordered_map<const Object*, SimulatedBody*>;

    void ReadComponents();
    BodiesByObject ReadBodies();
    void ReadColliders(const BodiesByObject& bodiesByObject);
    void RemoveGone();
    void ReadLayerRules();

    // Adds the body if it's new. If not, moves it to wherever a script has moved its object.
    SimulatedBody& AddOrRefreshBody(uint64_t serial, const Ref<Object>& object);
    void CreateBoxBody(SimulatedBody& body, const Ref<Object>& object);
    void FollowMovedObject(SimulatedBody& body);
    void MoveObject(SimulatedBody& body, const Pose& pose);
    void UpdateBody(SimulatedBody& body); // from its component
    void ReadResult(SimulatedBody& body); // into its component and object
    void UpdateKind(b2Body& boxBody, const Body& component);
    static void UpdateGravity(b2Body& boxBody, const Body& component);
    static void UpdateMass(b2Body& boxBody, const Body& component);
    static void UpdateVelocity(b2Body& boxBody, const Body& component);
    static void ApplyForces(b2Body& boxBody, Body& component);
    void UpdateHinge(SimulatedBody& body);
    void WakeAround(b2Body& boxBody);

    void UpdateCollider(SimulatedCollider& collider, SimulatedBody& body);
    static bool AreAlike(const Collider::Shape& one, const Collider::Shape& other);
    static void CreateFixtures(SimulatedCollider& collider);
    static void DestroyFixtures(SimulatedCollider& collider);

    static const SimulatedCollider& ColliderOf(b2Fixture& fixture);
    bool ShouldCollide(b2Fixture* first, b2Fixture* second) override;
    std::vector<ContactTracker::Pair> FindTouches();
    // Adds the touches between this fixture, whose body isn't dynamic, and others like it.
    void AddNonDynamicTouches(std::vector<ContactTracker::Pair>& pairs, b2Fixture& fixture);
    static ContactTracker::Pair PairOf(const SimulatedCollider& one, const SimulatedCollider& other);

    b2World boxWorld{{0, -Gravity}};
    b2Body* ground;
    // By component serial number, so that everything happens in the same order each time.
    std::map<uint64_t, SimulatedBody> allBodies;
    std::map<uint64_t, SimulatedCollider> colliders;
    // The simulated bodies that have a Body component, parents first: see ReadBodies.
    std::vector<SimulatedBody*> bodies;
    ContactTracker contactTracker;
    int step = 0;
    int seenRuleChanges = 0;
};

World::World() {
    boxWorld.SetContactFilter(this);
    const b2BodyDef still;
    ground = boxWorld.CreateBody(&still);
}

void World::BeginStep() {
    // Moving an object also moves those below it, which then look as if a script had moved them. So the first
    // loop finds what scripts have really moved, and only then the second one moves objects.
    for (SimulatedBody* body : bodies)
        if (body->object) FollowMovedObject(*body);
    for (SimulatedBody* body : bodies) {
        // The last frame showed the object between two steps. Scripts have to find it where its body is.
        if (body->object && body->isBetweenSteps) {
            body->isBetweenSteps = false;
            MoveObject(*body, body->current);
        }
        body->previous = body->current;
    }
}

void World::Advance() {
    constexpr int VelocityIterations = 8, PositionIterations = 3;
    ReadComponents();
    boxWorld.Step(float(Clock::FixedStep), VelocityIterations, PositionIterations);
    for (SimulatedBody* body : bodies) ReadResult(*body);
    contactTracker.Update(FindTouches());
}

void World::ReadResult(SimulatedBody& body) {
    const b2Body& boxBody = *body.boxBody;
    const bool hasMoved = boxBody.GetPosition() != ToB2(body.current.position) ||
                          boxBody.GetAngle() != body.current.degrees * Radians;
    if (hasMoved) {
        body.current = {FromB2(boxBody.GetPosition()), boxBody.GetAngle() * Degrees};
        MoveObject(body, body.current);
    }
    body.component->velocity = FromB2(boxBody.GetLinearVelocity());
    body.component->spin = boxBody.GetAngularVelocity() * Degrees;
}

void World::ShowBetweenSteps() {
    // Finds all objects to move before moving any, for the same reason as BeginStep.
    std::vector<SimulatedBody*> moving;
    for (SimulatedBody* body : bodies) {
        if (!body->object) continue;
        const bool isResting = body->previous == body->current; // BeginStep has put the object in its place
        if (isResting) continue;
        const bool hasScriptMovedIt = PoseOf(*body->object) != body->shownPose; // if so, it stays there
        if (!hasScriptMovedIt) moving.push_back(body);
    }
    const float progress = MainLoop::FixedStepProgress();
    for (SimulatedBody* body : moving) {
        MoveObject(*body, {Lerp(body->previous.position, body->current.position, progress),
                           Lerp(body->previous.degrees, body->current.degrees, progress)});
        body->isBetweenSteps = true;
    }
}

void World::MoveObject(SimulatedBody& body, const Pose& pose) {
    Object& object = *body.object;
    const Ref<Object> parent = object.Parent();
    const Vector2 localPosition = parent ? parent->ToLocal(pose.position) : pose.position;
    object.localPosition = {localPosition, object.localPosition.z};
    object.SetRotation(pose.degrees);
    // Rounding and full turns make the object's own pose differ from `pose`. If `pose` were kept here, the
    // object would look as if a script had moved it.
    body.shownPose = PoseOf(object);
}

// If a script has moved the object, the body continues from there.
void World::FollowMovedObject(SimulatedBody& body) {
    const Pose oldPose = body.shownPose, newPose = PoseOf(*body.object);
    if (newPose == oldPose) return;
    body.shownPose = newPose;

    // A coordinate that scripts haven't changed continues from the body's true position, not the one shown.
    if (newPose.position.x != oldPose.position.x) body.current.position.x = newPose.position.x;
    if (newPose.position.y != oldPose.position.y) body.current.position.y = newPose.position.y;
    // Bodies count full turns, but objects don't. So the body turns the shortest way to the object's angle.
    if (newPose.degrees != oldPose.degrees)
        body.current.degrees += std::remainder(newPose.degrees - body.current.degrees, 360.f);

    // Wakes whatever is near its old and its new position.
    WakeAround(*body.boxBody);
    body.boxBody->SetTransform(ToB2(body.current.position), body.current.degrees * Radians);
    WakeAround(*body.boxBody);
    body.wasMovedByScript = true;
}

void World::ReadComponents() {
    ++step;
    const BodiesByObject bodiesByObject = ReadBodies();
    ReadColliders(bodiesByObject);
    RemoveGone(); // whatever the two calls above haven't seen in this step
    for (SimulatedBody* body : bodies) UpdateBody(*body);
    ReadLayerRules();
}

World::BodiesByObject World::ReadBodies() {
    BodiesByObject bodiesByObject;
    bodies.clear();
    for (Body* component : Body::all) {
        SimulatedBody& body = AddOrRefreshBody(component->serial, component->GetObject());
        body.component = component;
        body.hinge = nullptr;
        bodies.push_back(&body);
        bodiesByObject[body.object.Get()] = &body;
    }
    // Parents first: moving an object also moves its children, which are then put in their own places.
    std::ranges::sort(bodies, {}, [](const SimulatedBody* body) {
        return std::pair(body->depthInTree, body->component->serial);
    });
    for (const Hinge* hinge : Hinge::active) {
        const auto found = bodiesByObject.find(hinge->GetObject().Get());
        if (found != bodiesByObject.end()) found->second->hinge = hinge;
    }
    return bodiesByObject;
}

void World::ReadColliders(const BodiesByObject& bodiesByObject) {
    // Without bodies or contact handlers, colliders are only there for fingers, which need no world.
    if (Body::all.empty() && ContactHandler::count == 0) return;
    for (Collider* component : Collider::active) {
        SimulatedCollider& collider = colliders[component->serial];
        collider.component = component;
        collider.lastSeenStep = step;

        // A collider belongs to the nearest Body around it. If there's none, it gets a body that stays put.
        const Ref<Object> object = component->GetObject();
        Ref<Object> bodyObject = object;
        while (bodyObject && !bodiesByObject.contains(bodyObject.Get())) bodyObject = bodyObject->Parent();
        if (bodyObject)
            UpdateCollider(collider, *bodiesByObject.at(bodyObject.Get()));
        else
            UpdateCollider(collider, AddOrRefreshBody(component->serial, object));
    }
}

void World::RemoveGone() {
    const auto isGone = [this](const auto& entry) { return entry.second.lastSeenStep != step; };
    for (auto& entry : colliders)
        if (isGone(entry)) DestroyFixtures(entry.second);
    std::erase_if(colliders, isGone);
    for (const auto& entry : allBodies)
        if (isGone(entry)) boxWorld.DestroyBody(entry.second.boxBody);
    std::erase_if(allBodies, isGone);
}

void World::ReadLayerRules() {
    if (seenRuleChanges == Physics::ruleChanges) return;
    seenRuleChanges = Physics::ruleChanges;
    for (const auto& [serial, collider] : colliders)
        for (b2Fixture* fixture : collider.fixtures) fixture->Refilter();
}

World::SimulatedBody& World::AddOrRefreshBody(uint64_t serial, const Ref<Object>& object) {
    SimulatedBody& body = allBodies[serial];
    body.lastSeenStep = step;
    body.depthInTree = DepthInTree(*object);
    if (!body.boxBody) CreateBoxBody(body, object);
    FollowMovedObject(body);
    return body;
}

void World::CreateBoxBody(SimulatedBody& body, const Ref<Object>& object) {
    const Pose pose = PoseOf(*object);
    body.object = object;
    body.previous = pose;
    body.current = pose;
    body.shownPose = pose;
    b2BodyDef definition;
    definition.position = ToB2(pose.position);
    definition.angle = pose.degrees * Radians;
    definition.angularDamping = TurningDrag;
    body.boxBody = boxWorld.CreateBody(&definition);
}

void World::UpdateCollider(SimulatedCollider& collider, SimulatedBody& body) {
    const Collider& component = *collider.component;
    const Object& object = *component.GetObject();
    const Affine fromBody = Affine::Move(body.current.position) * Affine::Turn(body.current.degrees);
    Collider::Shape shape = component.ShapeIn(fromBody.Inverse() * object.ToWorld());
    SimulatedCollider::Properties properties{component.isTrigger, component.friction, component.bounce,
                                             object.layer};
    const bool isUnchanged =
        collider.body == &body && AreAlike(shape, collider.shape) && properties == collider.properties;
    if (isUnchanged) return;

    DestroyFixtures(collider);
    collider.body = &body;
    collider.shape = std::move(shape);
    collider.properties = std::move(properties);
    CreateFixtures(collider);
    WakeAround(*body.boxBody);
}

bool World::AreAlike(const Collider::Shape& one, const Collider::Shape& other) {
    constexpr float Tolerance = 1e-3f; // for rounding errors when the body rotates
    const auto areClose = [](Vector2 a, Vector2 b) { return (a - b).Length() < Tolerance; };
    return std::ranges::equal(one.corners, other.corners, areClose) &&
           std::abs(one.radius - other.radius) < Tolerance;
}

void World::CreateFixtures(SimulatedCollider& collider) {
    b2FixtureDef definition;
    definition.isSensor = collider.properties.isTrigger;
    definition.friction = collider.properties.friction;
    definition.restitution = collider.properties.bounce;
    definition.userData.pointer = uintptr_t(&collider); // for ColliderOf
    const auto add = [&](const b2Shape& shape) {
        definition.shape = &shape;
        collider.fixtures.push_back(collider.body->boxBody->CreateFixture(&definition));
    };
    if (collider.shape.radius > 0) { // only circles have a radius, and a single corner: the center
        b2CircleShape circle;
        circle.m_p = ToB2(collider.shape.corners.front());
        circle.m_radius = collider.shape.radius;
        add(circle);
        return;
    }
    for (const auto& corners : ConvexPieces(collider.shape.corners)) {
        std::vector<b2Vec2> points;
        for (Vector2 corner : corners) points.push_back(ToB2(corner));
        b2PolygonShape polygon;
        polygon.Set(points.data(), int(points.size()));
        add(polygon);
    }
}

void World::DestroyFixtures(SimulatedCollider& collider) {
    for (b2Fixture* fixture : collider.fixtures) collider.body->boxBody->DestroyFixture(fixture);
    collider.fixtures.clear();
}

// Wakes the body and everything near it. Box2D leaves sleeping bodies asleep even if their support is gone.
void World::WakeAround(b2Body& boxBody) {
    if (!boxBody.IsEnabled()) return;
    boxBody.SetAwake(true);
    for (const b2Fixture* fixture = boxBody.GetFixtureList(); fixture; fixture = fixture->GetNext())
        FindAround(boxWorld, *fixture, [](b2Fixture& other) { other.GetBody()->SetAwake(true); });
}

void World::UpdateBody(SimulatedBody& body) {
    Body& component = *body.component;
    b2Body& boxBody = *body.boxBody;
    UpdateKind(boxBody, component);
    UpdateGravity(boxBody, component);
    UpdateMass(boxBody, component);
    if (component.inertia == 0) component.spin = 0; // an inertia of 0 keeps the body upright
    UpdateVelocity(boxBody, component);
    ApplyForces(boxBody, component);
    UpdateHinge(body);
}

void World::UpdateKind(b2Body& boxBody, const Body& component) {
    const b2BodyType type = TypeFor(component.kind);
    if (boxBody.GetType() == type && boxBody.IsEnabled() == component.IsActive()) return;
    // Both before and after the change, since WakeAround does nothing while the body is disabled.
    WakeAround(boxBody);
    boxBody.SetType(type);
    boxBody.SetEnabled(component.IsActive());
    WakeAround(boxBody);
}

void World::UpdateGravity(b2Body& boxBody, const Body& component) {
    if (boxBody.GetGravityScale() == component.gravityScale) return;
    boxBody.SetGravityScale(component.gravityScale);
    boxBody.SetAwake(true);
}

void World::UpdateMass(b2Body& boxBody, const Body& component) {
    b2MassData shapes{0, {0, 0}, 0}; // as if their density were 1
    for (const b2Fixture* fixture = boxBody.GetFixtureList(); fixture; fixture = fixture->GetNext()) {
        b2MassData shape;
        fixture->GetShape()->ComputeMass(&shape, 1);
        shapes.mass += shape.mass;
        shapes.I += shape.I;
    }
    const float discInertia = 0.125f; // of a disc that's 1 unit wide, for a body without colliders
    const float inertiaPerMass = shapes.mass > 0 ? shapes.I / shapes.mass : discInertia;
    const float inertia = component.inertia.value_or(component.mass * inertiaPerMass);
    const b2Vec2 center{0, 0}; // at the object's position, around which it rotates
    const b2MassData massData{component.mass, center, inertia};
    boxBody.SetMassData(&massData);
}

// Sets only what a script has changed, or the body would never fall asleep.
void World::UpdateVelocity(b2Body& boxBody, const Body& component) {
    if (boxBody.GetLinearVelocity() != ToB2(component.velocity))
        boxBody.SetLinearVelocity(ToB2(component.velocity));
    if (boxBody.GetAngularVelocity() * Degrees != component.spin)
        boxBody.SetAngularVelocity(component.spin * Radians);
}

void World::ApplyForces(b2Body& boxBody, Body& component) {
    if (component.force != Vector2{}) boxBody.ApplyForceToCenter(ToB2(component.force), true);
    if (component.torque != 0) boxBody.ApplyTorque(component.torque, true);
    component.force = {};
    component.torque = 0;
}

void World::UpdateHinge(SimulatedBody& body) {
    // The joint holds the anchor at a fixed point in the world. If a script moves the body or the anchor,
    // that point moves too, and the body needs a new joint.
    const bool wasMoved = body.wasMovedByScript;
    body.wasMovedByScript = false;
    const bool hasSameAnchor = body.hinge && body.hinge->anchor == body.jointAnchor;
    if (body.joint && hasSameAnchor && !wasMoved) return;

    if (body.joint) boxWorld.DestroyJoint(body.joint);
    body.joint = nullptr;
    if (!body.hinge) return;
    body.jointAnchor = body.hinge->anchor;
    b2RevoluteJointDef joint;
    joint.Initialize(ground, body.boxBody, ToB2(body.object->ToWorld()(body.jointAnchor)));
    body.joint = boxWorld.CreateJoint(&joint);
}

const World::SimulatedCollider& World::ColliderOf(b2Fixture& fixture) {
    return *reinterpret_cast<const SimulatedCollider*>(fixture.GetUserData().pointer);
}

bool World::ShouldCollide(b2Fixture* first, b2Fixture* second) {
    const SimulatedCollider &one = ColliderOf(*first), &other = ColliderOf(*second);
    const bool isSameBody = one.body->object == other.body->object;
    return !isSameBody && Physics::DoCollide(one.properties.layer, other.properties.layer);
}

std::vector<ContactTracker::Pair> World::FindTouches() {
    std::vector<ContactTracker::Pair> pairs;
    for (b2Contact* contact = boxWorld.GetContactList(); contact; contact = contact->GetNext()) {
        if (!contact->IsTouching()) continue;
        pairs.push_back(PairOf(ColliderOf(*contact->GetFixtureA()), ColliderOf(*contact->GetFixtureB())));
    }

    // Box2D only reports contacts that involve a dynamic body.
    for (const auto& [serial, collider] : colliders)
        for (b2Fixture* fixture : collider.fixtures)
            if (!IsDynamic(*fixture)) AddNonDynamicTouches(pairs, *fixture);
    return pairs;
}

void World::AddNonDynamicTouches(std::vector<ContactTracker::Pair>& pairs, b2Fixture& fixture) {
    if (!fixture.GetBody()->IsEnabled()) return;
    FindAround(boxWorld, fixture, [&](b2Fixture& other) {
        if (&other <= &fixture) return; // itself, or a pair that's found from the other side
        if (IsDynamic(other) || !ShouldCollide(&fixture, &other)) return;
        const bool isTouching =
            b2TestOverlap(fixture.GetShape(), OnlyChild, other.GetShape(), OnlyChild,
                          fixture.GetBody()->GetTransform(), other.GetBody()->GetTransform());
        if (isTouching) pairs.push_back(PairOf(ColliderOf(fixture), ColliderOf(other)));
    });
}

ContactTracker::Pair World::PairOf(const SimulatedCollider& one, const SimulatedCollider& other) {
    const ContactTracker::Side side{one.component, one.body->object},
        otherSide{other.component, other.body->object};
    if (one.component->serial < other.component->serial) return {side, otherSide};
    return {otherSide, side};
}

static constexpr int BeforeScripts = -1, AfterScripts = 1;
static const StepHook begin(Step::Fixed, [] { World::I().BeginStep(); }, BeforeScripts);
static const StepHook advance(Step::Fixed, [] { World::I().Advance(); }, AfterScripts);
static const StepHook show(Step::Frame, [] { World::I().ShowBetweenSteps(); }, BeforeScripts);
