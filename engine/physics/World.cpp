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
#include "engine/physics/ConvexPieces.h"
#include "engine/physics/Hinge.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Touches.h"

#include <box2d/box2d.h>

#include <map>
#include <tuple>
#include <unordered_map>

namespace {

constexpr float Gravity = 9.81f;
constexpr float TurningDrag = 0.05f; // the fraction of its spin a body loses per second

b2Vec2 To(Vector2 vector) { return {vector.x, vector.y}; }
Vector2 From(b2Vec2 vector) { return {vector.x, vector.y}; }

struct Place {
    Vector2 position;
    float degrees = 0;
    bool operator==(const Place&) const = default;
};

Place PlaceOf(const Object& object) { return {object.Position().Flat(), object.Rotation()}; }

// Calls `found` for everything near the piece.
template <class F> void Around(const b2World& world, const b2Fixture& piece, F found) {
    struct Query : b2QueryCallback {
        explicit Query(F& f) : found(f) {}
        bool ReportFixture(b2Fixture* other) override {
            found(*other);
            return true;
        }
        F& found;
    } query(found);
    world.QueryAABB(&query, piece.GetAABB(0));
}

} // namespace

class World : b2ContactFilter {
public:
    static World& I() { return Single<World>(); }
    World();

    void BeginStep(); // before scripts, so they see true positions
    void Advance();
    void Show();

private:
    // Something that moves as a unit, if at all: a Body and its colliders, or a collider without a Body.
    struct Mass {
        Ref<Object> object;
        b2Body* box = nullptr;
        Body* body = nullptr; // body and hinge as of this step
        const Hinge* hinge = nullptr;
        b2Joint* joint = nullptr;
        Vector2 anchor; // of the joint
        Place before, now;
        Place put;              // if its object is elsewhere, a script moved it
        bool isMoved = true;    // by a script, in this step
        bool isBetween = false; // shown between positions
        size_t depth = 0;       // in the tree
        int step = 0;           // the last one in which it existed
    };
    struct Outline { // of a collider
        Collider* collider = nullptr;
        Mass* mass = nullptr;
        Collider::Shape shape = {};
        std::tuple<bool, float, float, std::string> nature = {};
        std::vector<b2Fixture*> pieces = {};
        int step = 0;
    };
    using Owners = std::unordered_map<const Object*, Mass*>; // bodies by object

    void Learn();
    Owners LearnBodies();
    void LearnColliders(const Owners& owners);
    void DropGone();
    Mass& MassOf(uint64_t serial, const Ref<Object>& object);
    void FollowScripts(Mass& mass);
    void Put(Mass& mass, const Place& place);
    void Shape(Outline& outline, Mass& mass);
    void Drop(Outline& outline);
    void Drive(Mass& mass);
    void Hang(Mass& mass);
    void WakeAround(b2Body& body);

    static const Outline& OutlineOf(b2Fixture& piece);
    bool ShouldCollide(b2Fixture* first, b2Fixture* second) override;
    std::vector<Touches::Pair> FindTouches();

    b2World box{{0, -Gravity}};
    b2Body* ground;
    // By component serial number, so that everything happens in the same order each time.
    std::map<uint64_t, Mass> masses;
    std::map<uint64_t, Outline> outlines;
    std::vector<Mass*> bodies; // parents first, since their children move with them
    Touches touches;
    int step = 0;
    int rulesSeen = 0;
};

World::World() {
    box.SetContactFilter(this);
    const b2BodyDef still;
    ground = box.CreateBody(&still);
}

void World::BeginStep() {
    for (Mass* mass : bodies)
        if (mass->object) FollowScripts(*mass);
    for (Mass* mass : bodies) {
        if (mass->object && std::exchange(mass->isBetween, false)) Put(*mass, mass->now);
        mass->before = mass->now;
    }
}

void World::Advance() {
    Learn();
    box.Step(float(Clock::FixedStep), 8, 3);
    for (Mass* mass : bodies) {
        const b2Body& moved = *mass->box;
        if (moved.GetPosition() != To(mass->now.position) ||
            moved.GetAngle() != mass->now.degrees * Radians) {
            mass->now = {From(moved.GetPosition()), moved.GetAngle() * Degrees};
            Put(*mass, mass->now);
        }
        mass->body->velocity = From(moved.GetLinearVelocity());
        mass->body->spin = moved.GetAngularVelocity() * Degrees;
    }
    touches.Follow(FindTouches());
}

void World::Show() {
    const float share = MainLoop::ShareOfFixedStep();
    std::vector<Mass*> moving;
    for (Mass* mass : bodies)
        if (mass->object && !(mass->before == mass->now) && PlaceOf(*mass->object) == mass->put)
            moving.push_back(mass);
    for (Mass* mass : moving) {
        Put(*mass, {Lerp(mass->before.position, mass->now.position, share),
                    Lerp(mass->before.degrees, mass->now.degrees, share)});
        mass->isBetween = true;
    }
}

void World::Put(Mass& mass, const Place& place) {
    Object& object = *mass.object;
    const Ref<Object> parent = object.Parent();
    object.localPosition = {parent ? parent->ToLocal(place.position) : place.position,
                            object.localPosition.z};
    object.SetRotation(place.degrees);
    mass.put = PlaceOf(object);
}

// A coordinate that scripts haven't changed continues from the body's true position, not the one shown.
void World::FollowScripts(Mass& mass) {
    const Place here = PlaceOf(*mass.object), put = std::exchange(mass.put, here);
    if (here == put) return;
    auto follow = [](float& truly, float is, float was) {
        if (is != was) truly = is;
    };
    follow(mass.now.position.x, here.position.x, put.position.x);
    follow(mass.now.position.y, here.position.y, put.position.y);
    if (here.degrees != put.degrees) // the shortest way, since spinning bodies count full turns
        mass.now.degrees += std::remainder(here.degrees - mass.now.degrees, 360.f);
    WakeAround(*mass.box);
    mass.box->SetTransform(To(mass.now.position), mass.now.degrees * Radians);
    WakeAround(*mass.box);
    mass.isMoved = true;
}

void World::Learn() {
    ++step;
    LearnColliders(LearnBodies());
    DropGone();
    for (Mass* mass : bodies) Drive(*mass);

    if (std::exchange(rulesSeen, Physics::ruleChanges) == Physics::ruleChanges) return;
    for (auto& [serial, outline] : outlines)
        for (b2Fixture* piece : outline.pieces) piece->Refilter();
}

World::Owners World::LearnBodies() {
    Owners owners;
    bodies.clear();
    for (Body* body : Body::all) {
        Mass& mass = MassOf(body->serial, body->GetObject());
        mass.body = body;
        mass.hinge = nullptr;
        bodies.push_back(owners[mass.object.Get()] = &mass);
    }
    std::ranges::sort(bodies, {},
                      [](const Mass* mass) { return std::pair(mass->depth, mass->body->serial); });
    for (const Hinge* hinge : Hinge::active)
        if (auto owner = owners.find(hinge->GetObject().Get()); owner != owners.end())
            owner->second->hinge = hinge;
    return owners;
}

void World::LearnColliders(const Owners& owners) {
    // Without bodies or contact handlers, colliders only handle touches, which need no world.
    if (Body::all.empty() && ContactHandler::count == 0) return;
    for (Collider* collider : Collider::active) {
        Ref<Object> around = collider->GetObject();
        while (around && !owners.contains(around.Get())) around = around->Parent();
        Outline& outline = outlines[collider->serial];
        outline.collider = collider;
        outline.step = step;
        Shape(outline, around ? *owners.at(around.Get()) : MassOf(collider->serial, collider->GetObject()));
    }
}

// Drops anything not seen in this step: it's gone.
void World::DropGone() {
    const auto dropFrom = [this](auto& all, auto drop) {
        for (auto at = all.begin(); at != all.end();) {
            const bool isGone = at->second.step != step;
            if (isGone) drop(at->second);
            at = isGone ? all.erase(at) : std::next(at);
        }
    };
    dropFrom(outlines, [this](Outline& outline) { Drop(outline); });
    dropFrom(masses, [this](const Mass& mass) { box.DestroyBody(mass.box); });
}

World::Mass& World::MassOf(uint64_t serial, const Ref<Object>& object) {
    Mass& mass = masses[serial];
    mass.step = step;
    mass.depth = 0;
    for (Ref<Object> at = object->Parent(); at; at = at->Parent()) ++mass.depth;
    if (!mass.box) {
        mass.object = object;
        mass.before = mass.now = mass.put = PlaceOf(*object);
        b2BodyDef start;
        start.position = To(mass.now.position);
        start.angle = mass.now.degrees * Radians;
        start.angularDamping = TurningDrag;
        mass.box = box.CreateBody(&start);
    }
    FollowScripts(mass);
    return mass;
}

static bool IsAlike(const std::vector<Vector2>& corners, const std::vector<Vector2>& others) {
    constexpr float Tolerance = 1e-3f; // for rounding errors when the body rotates
    return std::ranges::equal(corners, others,
                              [](Vector2 one, Vector2 other) { return (one - other).Length() < Tolerance; });
}

void World::Shape(Outline& outline, Mass& mass) {
    const Collider& collider = *outline.collider;
    const Affine fromMass = Affine::Move(mass.now.position) * Affine::Turn(mass.now.degrees);
    Collider::Shape shape = collider.In(fromMass.Inverse() * collider.GetObject()->ToWorld());
    std::tuple nature(collider.isTrigger, collider.friction, collider.bounce, collider.GetObject()->layer);
    if (outline.mass == &mass && IsAlike(shape.corners, outline.shape.corners) &&
        std::abs(shape.radius - outline.shape.radius) < 1e-3f && nature == outline.nature)
        return;

    Drop(outline);
    outline.mass = &mass;
    outline.shape = std::move(shape);
    outline.nature = std::move(nature);
    b2FixtureDef piece;
    piece.isSensor = collider.isTrigger;
    piece.friction = collider.friction;
    piece.restitution = collider.bounce;
    piece.userData.pointer = uintptr_t(&outline);
    auto add = [&](const b2Shape& own) {
        piece.shape = &own;
        outline.pieces.push_back(mass.box->CreateFixture(&piece));
    };
    if (outline.shape.radius > 0) {
        b2CircleShape circle;
        circle.m_p = To(outline.shape.corners.front());
        circle.m_radius = outline.shape.radius;
        add(circle);
    } else {
        for (const auto& corners : ConvexPieces(outline.shape.corners)) {
            std::vector<b2Vec2> points;
            for (Vector2 corner : corners) points.push_back(To(corner));
            b2PolygonShape polygon;
            polygon.Set(points.data(), int(points.size()));
            add(polygon);
        }
    }
    WakeAround(*mass.box);
}

void World::Drop(Outline& outline) {
    for (b2Fixture* piece : std::exchange(outline.pieces, {})) outline.mass->box->DestroyFixture(piece);
}

// Box2D leaves sleeping bodies asleep even if their support is gone.
void World::WakeAround(b2Body& body) {
    if (!body.IsEnabled()) return;
    body.SetAwake(true);
    for (const b2Fixture* piece = body.GetFixtureList(); piece; piece = piece->GetNext())
        Around(box, *piece, [](b2Fixture& other) { other.GetBody()->SetAwake(true); });
}

void World::Drive(Mass& mass) {
    constexpr b2BodyType types[]{b2_dynamicBody, b2_kinematicBody, b2_staticBody};
    Body& body = *mass.body;
    b2Body& driven = *mass.box;
    const b2BodyType type = types[int(body.kind)];
    if (driven.GetType() != type || driven.IsEnabled() != body.IsActive()) {
        WakeAround(driven);
        driven.SetType(type);
        driven.SetEnabled(body.IsActive());
        WakeAround(driven);
    }
    if (driven.GetGravityScale() != body.gravityScale) {
        driven.SetGravityScale(body.gravityScale);
        driven.SetAwake(true);
    }

    b2MassData shape{0, {0, 0}, 0};
    for (const b2Fixture* piece = driven.GetFixtureList(); piece; piece = piece->GetNext()) {
        b2MassData own;
        piece->GetShape()->ComputeMass(&own, 1);
        shape.mass += own.mass;
        shape.I += own.I;
    }
    const float inertia = shape.mass > 0 ? shape.I / shape.mass : 0.125f; // a disc's, if it has no shape
    const b2MassData weight{body.mass, {0, 0}, body.inertia.value_or(body.mass * inertia)};
    driven.SetMassData(&weight);

    if (body.inertia == 0) body.spin = 0;
    if (To(body.velocity) != driven.GetLinearVelocity()) driven.SetLinearVelocity(To(body.velocity));
    if (body.spin != driven.GetAngularVelocity() * Degrees) driven.SetAngularVelocity(body.spin * Radians);
    if (body.force != Vector2{}) driven.ApplyForceToCenter(To(body.force), true);
    if (body.torque != 0) driven.ApplyTorque(body.torque, true);
    body.force = {};
    body.torque = 0;
    Hang(mass);
}

void World::Hang(Mass& mass) {
    const bool isRight = mass.hinge && mass.anchor == mass.hinge->anchor && !mass.isMoved;
    mass.isMoved = false;
    if (mass.joint && !isRight) box.DestroyJoint(std::exchange(mass.joint, nullptr));
    if (!mass.hinge || mass.joint) return;
    mass.anchor = mass.hinge->anchor;
    b2RevoluteJointDef joint;
    joint.Initialize(ground, mass.box, To(mass.object->ToWorld()(mass.anchor)));
    mass.joint = box.CreateJoint(&joint);
}

const World::Outline& World::OutlineOf(b2Fixture& piece) {
    return *reinterpret_cast<const Outline*>(piece.GetUserData().pointer);
}

bool World::ShouldCollide(b2Fixture* first, b2Fixture* second) {
    const Outline &one = OutlineOf(*first), &other = OutlineOf(*second);
    return !(one.mass->object == other.mass->object) &&
           Physics::DoCollide(std::get<std::string>(one.nature), std::get<std::string>(other.nature));
}

// Box2D only reports contacts that involve a dynamic body, so the others are found here.
std::vector<Touches::Pair> World::FindTouches() {
    std::vector<Touches::Pair> pairs;
    auto add = [&](const Outline& one, const Outline& other) {
        const bool isFirst = one.collider->serial < other.collider->serial;
        const Outline &first = isFirst ? one : other, &second = isFirst ? other : one;
        pairs.push_back({{{first.collider, first.mass->object}, {second.collider, second.mass->object}}});
    };
    for (b2Contact* contact = box.GetContactList(); contact; contact = contact->GetNext())
        if (contact->IsTouching())
            add(OutlineOf(*contact->GetFixtureA()), OutlineOf(*contact->GetFixtureB()));

    auto isDynamic = [](const b2Fixture& piece) { return piece.GetBody()->GetType() == b2_dynamicBody; };
    for (const auto& [serial, outline] : outlines)
        for (b2Fixture* piece : outline.pieces) {
            if (isDynamic(*piece) || !piece->GetBody()->IsEnabled()) continue;
            Around(box, *piece, [&](b2Fixture& other) {
                if (isDynamic(other) || &other <= piece || !ShouldCollide(piece, &other)) return;
                if (b2TestOverlap(piece->GetShape(), 0, other.GetShape(), 0, piece->GetBody()->GetTransform(),
                                  other.GetBody()->GetTransform()))
                    add(outline, OutlineOf(other));
            });
        }
    return pairs;
}

static const StepHook begin(Step::Fixed, [] { World::I().BeginStep(); }, -1);
static const StepHook advance(Step::Fixed, [] { World::I().Advance(); }, 1);
static const StepHook show(Step::Frame, [] { World::I().Show(); }, -1);
