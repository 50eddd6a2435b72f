#include "app/books/BookPageAnimator.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/BookEvents.h"
#include "engine/motion/ObjectTweens.h"

#include <array>

COMPONENT(BookPageAnimator)

// In seconds. A higher multiplier makes the animation faster.
static constexpr double AnimationTimeMultiplier = 5, AnimationTimeOneMobile = 0.55 / AnimationTimeMultiplier,
                        AnimationTimeOneTablet = 0.75 / AnimationTimeMultiplier,
                        AnimationTimeTwo = 0.85 / AnimationTimeMultiplier,
                        AnimationTimeThree = 0.4 / AnimationTimeMultiplier;
static constexpr float StartAngle = -90, MidAngleOneMobile = -75, MidAngleOneTablet = -60, MidAngleTwo = -25;
static constexpr float GradientLightenMax = 1, GradientLightenMin = 0.9f;
static constexpr float GradientShortenMax = 4, GradientShortenMin = 2;

void BookPageAnimator::Fields(Archive& archive) {
    EACH_FIELD(archive, camera, pageRenderersRoot, animationRootRight, animationRootLeft, bgRendererRight,
               bgRendererLeft, animationRendererRight, animationRendererLeft);
}

void BookPageAnimator::Created() {
    ShowTurningSheets(false);
    BookEvents::ShowBookPagesHideTable.Add(*this, [this] { ShowBookPages(); });
    BookEvents::ShowTableHideBookPages.Add(*this, [this] { HideBookPages(); });
}

void BookPageAnimator::SetupSizes() {
    camera->halfHeight = 5;
    const float height = 2 * camera->halfHeight, width = camera->Aspect() * height / 2;
    auto place = [&](const Ref<SpriteRenderer>& page, Vector3 position) {
        page->GetObject()->localScale = {width, height, 1};
        page->GetObject()->localPosition = position;
    };
    place(bgRendererRight, {width / 2, 0, 1});
    place(bgRendererLeft, {-width / 2, 0, 1});
    // A turning sheet is placed relative to its root, which is at the lower end of the sheet's inner edge.
    place(animationRendererRight, {width / 2, height / 2, 0});
    place(animationRendererLeft, {-width / 2, height / 2, 0});
}

void BookPageAnimator::ShowTurningSheets(bool visible) {
    animationRendererRight->GetObject()->SetActive(visible);
    animationRendererLeft->GetObject()->SetActive(visible);
}

// --- Poses ---

static Vector2 Turned(Vector2 point, float degrees) { return Affine::Turn(degrees)(point); }

// Converts a sheet's middle, relative to the right page's, to the lower end of its inner edge.
Vector3 BookPageAnimator::CenterAndPivotPosition(Vector3 position, float rotation) const {
    const Vector2 toMiddle = Turned({-HalfPageWidth(), HalfPageHeight()}, rotation);
    return {position.x + HalfPageWidth() - toMiddle.x, position.y - toMiddle.y, position.z};
}

BookPageAnimator::Pose BookPageAnimator::MakePose(Vector3 position, float rotation, bool invert) const {
    const Vector3 foot = CenterAndPivotPosition(position, rotation);
    if (invert) return {GetInverseAnimationPosition(foot), GetInverseAnimationRotation(rotation)};
    return {foot, rotation};
}

BookPageAnimator::Pose BookPageAnimator::GetStartPos(bool invert) const {
    const float sum = HalfPageWidth() + HalfPageHeight();
    return MakePose({sum, -sum, 0}, StartAngle, invert);
}

BookPageAnimator::Pose BookPageAnimator::GetMidPosOne(bool invert) const {
    const float angle = DeviceOrientationUtility::IsTablet() ? MidAngleOneTablet : MidAngleOneMobile;
    const float width = HalfPageWidth(), height = HalfPageHeight();
    const Vector2 corner = Turned({width, -height}, angle);
    return MakePose({corner.x + width, corner.y + height, 0}, angle, invert);
}

BookPageAnimator::Pose BookPageAnimator::GetMidPosTwo(bool invert) const {
    const float width = HalfPageWidth(), height = HalfPageHeight();
    const Vector2 corner = Turned({-width, height}, MidAngleTwo);
    return MakePose({corner.x - 0.95f * width, corner.y - height, 0}, MidAngleTwo, invert);
}

void BookPageAnimator::MoveTo(const Pose& pose, bool backwards) {
    auto place = [](const Ref<Object>& root, const Pose& at) {
        root->localPosition = at.position;
        root->SetLocalRotation(at.rotation);
    };
    place(TurningRoot(backwards), pose);
    place(TurningRoot(!backwards), GetEndPos()); // the page that's being uncovered lies flat
}

// --- Turning ---

// The shader only draws the part of a page that's to the right of the fold, looking from its start to its
// end. If the start and the end are the same, it draws nothing.
static void SetFold(SpriteRenderer& page, Vector2 start, Vector2 end) {
    // With both at exactly (0, 0), the shader would draw the whole page.
    if (start == Vector2{} && end == Vector2{}) end.x = 0.0001f;
    page.material->Set("_startPoint", Vector4{start.x, start.y});
    page.material->Set("_endPoint", Vector4{end.x, end.y});
}

void BookPageAnimator::Animate(bool backwards) {
    MoveToStartPos(backwards);
    // Nothing is drawn until LateFrame finds the fold.
    for (auto& page : {animationRendererRight, animationRendererLeft}) SetFold(*page, {}, {});
    ShowTurningSheets(true);
    isAnimating = true;

    const Ref<Object>& root = TurningRoot(backwards);
    const Pose first = GetMidPosOne(backwards), second = GetMidPosTwo(backwards), last = GetEndPos();
    const double timeOne =
        DeviceOrientationUtility::IsTablet() ? AnimationTimeOneTablet : AnimationTimeOneMobile;

    Sequence movements;
    movements.Then(ObjectTweens::LocalPosition(root, first.position, timeOne).SetEase(Ease::Linear))
        .With(ObjectTweens::LocalRotation(root, first.rotation, timeOne).SetEase(Ease::InSine));
    // The way to the second pose is a curve, since x and y ease differently.
    movements
        .Then(ObjectTweens::LocalPosition(root, &Vector3::x, second.position.x, AnimationTimeTwo)
                  .SetEase(Ease::InSine))
        .With(ObjectTweens::LocalPosition(root, &Vector3::y, second.position.y, AnimationTimeTwo)
                  .SetEase(Ease::OutSine))
        .With(ObjectTweens::LocalRotation(root, second.rotation, AnimationTimeTwo).SetEase(Ease::Linear));
    movements.Then(ObjectTweens::LocalPosition(root, last.position, AnimationTimeThree).SetEase(Ease::Linear))
        .With(ObjectTweens::LocalRotation(root, 0, AnimationTimeThree).SetEase(Ease::Linear));
    movements.SetOwner(*this).OnComplete([this] { FinishPageTurnAnimation(); });
    turn = movements; // kept for FinishAtOnce
}

void BookPageAnimator::FinishPageTurnAnimation() {
    isAnimating = false;
    ShowTurningSheets(false);
    BookEvents::PageTurnAnimationComplete();
}

// --- The fold ---

static float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

struct Edge {
    Vector2 from, to;
};

static std::optional<Vector2> Crossing(const Edge& edge, const Edge& other) {
    const Vector2 direction = edge.to - edge.from, otherDirection = other.to - other.from;
    const Vector2 offset = other.from - edge.from;
    const float area = Cross(direction, otherDirection);
    const bool areParallel = std::abs(area) < 0.0001f;
    if (areParallel) return std::nullopt;
    // How far along each edge the crossing is: 0 at its start, 1 at its end.
    const float share = Cross(offset, otherDirection) / area;
    const float otherShare = Cross(offset, direction) / area;
    const bool isOnEdge = share >= 0 && share <= 1, isOnOther = otherShare >= 0 && otherShare <= 1;
    if (!isOnEdge || !isOnOther) return std::nullopt;
    return edge.from + direction * share;
}

static std::array<Edge, 4> EdgesOf(const SpriteRenderer& page) {
    const Affine toWorld = page.GetObject()->ToWorld();
    const Vector2 lowerLeft = toWorld({-0.5f, -0.5f}), lowerRight = toWorld({0.5f, -0.5f});
    const Vector2 upperLeft = toWorld({-0.5f, 0.5f}), upperRight = toWorld({0.5f, 0.5f});
    return {
        {{lowerLeft, lowerRight}, {lowerRight, upperRight}, {upperRight, upperLeft}, {upperLeft, lowerLeft}}};
}

static std::vector<Vector2> EdgeCrossings(const SpriteRenderer& right, const SpriteRenderer& left) {
    const auto rightEdges = EdgesOf(right), leftEdges = EdgesOf(left);
    std::vector<Vector2> points;
    for (const Edge& rightEdge : rightEdges)
        for (const Edge& leftEdge : leftEdges)
            if (const auto point = Crossing(rightEdge, leftEdge)) points.push_back(*point);
    return points;
}

// Page coordinates, from (0, 0) at the lower left corner to (1, 1).
static Vector2 OnPage(const SpriteRenderer& page, Vector2 world) {
    return page.GetObject()->ToLocal(world) + Vector2{0.5f, 0.5f};
}

// The fold runs from the lowest to the highest crossing of the sheets' edges, as seen on the left sheet.
static Edge FindFold(const std::vector<Vector2>& crossings, const SpriteRenderer& left) {
    auto isBelow = [&](Vector2 a, Vector2 b) {
        const Vector2 first = OnPage(left, a), second = OnPage(left, b);
        const bool areLevel = std::abs(first.y - second.y) < 0.0001f;
        // A level fold runs from right to left, like the slanted ones at the start of a turn. If it ran the
        // other way, the shader would draw the wrong side of it.
        if (areLevel) return first.x > second.x;
        return first.y < second.y;
    };
    const auto [low, high] = std::ranges::minmax(crossings, isBelow);
    return {low, high};
}

// The longer the fold, the darker and wider its shadow.
static void ShadeFold(SpriteRenderer& page, float foldLength) {
    const float strength = std::min(foldLength, 1.f);
    page.material->Set("_gradientLighten", Lerp(GradientLightenMax, GradientLightenMin, strength));
    page.material->Set("_gradientShorten", Lerp(GradientShortenMax, GradientShortenMin, strength));
}

void BookPageAnimator::LateFrame() {
    if (!isAnimating) return;
    SpriteRenderer &right = *animationRendererRight, &left = *animationRendererLeft;
    const std::vector<Vector2> crossings = EdgeCrossings(right, left);
    if (crossings.size() < 2) return; // the sheets barely touch, so the previous fold will do

    // The fold is a straight line between two places where the edges of the sheets cross.
    const auto [low, high] = FindFold(crossings, left);
    SetFold(right, OnPage(right, low), OnPage(right, high));
    SetFold(left, OnPage(left, high), OnPage(left, low)); // the other way round, to draw the other side

    const float foldLength = (OnPage(right, high) - OnPage(right, low)).Length();
    for (SpriteRenderer* page : {&right, &left}) ShadeFold(*page, foldLength);
}
