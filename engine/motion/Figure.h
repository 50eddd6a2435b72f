// Figure: an animated character made of parts, with named looks, moods and moves.
//
//     <Object name="Jumper" position="-12 0"><Figure drawing="Figures/Jumper" look="Character Min"/></Object>
//
//     figure->SetSwitch("isSpace", true);
//     figure->Fire("triggerJump000");
//
// A new move starts from the previous one's pose and returns any parts it doesn't move to where they were
// drawn. Names missing from the drawing have no effect, though Fire logs them. content/README.md explains
// how to draw a figure. To show one on a page, use a CameraPicture.
#pragma once

#include "engine/base/Event.h"
#include "engine/draw/WorldOrder.h"
#include "engine/motion/AnimatedObject.h"
#include "engine/motion/AnimationPlayer.h"
#include "engine/motion/FigureDrawing.h"

class Figure : public AnimationPlayer {
public:
    // Whether its pictures have loaded.
    bool IsLoaded() const { return isLoaded; }
    // Calls the handler as soon as the figure is loaded, or now if it already is. One handler per owner.
    void WhenLoaded(const Kept& owner, std::function<void()> handler);

    void SetDrawing(Asset<FigureDrawing> drawing);
    const FigureDrawing& Drawing() const { return *drawing; }
    // Restarts in this look, with all switches and colors as drawn.
    void SetLook(const std::string& name);
    const std::string& Look() const { return look; }

    bool Fire(const std::string& trigger); // logs an error and returns false if there is no such move
    void SetSwitch(const std::string& name, bool on);
    void SetColor(const std::string& name, Color color);
    Color GetColor(const std::string& name) const;
    // A number that the drawing names, such as "cardX": a part's position or angle relative to the figure. As
    // in drawings, y is down and angles are clockwise.
    float GetNumber(const std::string& name) const;

    Vector2 Size() const { return drawing->size; } // in its own units
    Rect Bounds() const;                           // in the world

    // The figure's place in the world's drawing order. Its parts stay together.
    SortingLayer sortingLayer = SortingLayer::Default;
    int order = 0;

    void Fields(Archive& archive) override;

private:
    // One value of one part, moving towards the value its moves ask for.
    struct Joint {
        AnimatedObject part;
        AnimatedValue animatedValue; // which value of the part it is
        float valueInDrawing;        // without any move
        float shown;                 // in the last frame
        float target = 0;            // what the current moves ask for
        float speed = 0;             // how fast `shown` changes
        float lag = 0;               // `shown` minus `target`: how far it still has to go
        float lagSpeed = 0;          // how fast `lag` changes
        bool hasChangedMove = false; // since the last frame

        float TargetFor(float clipValue) const;
        void FollowTarget(float seconds);
        float Difference(float from, float to) const; // `to` minus `from`; for angles, the shorter way around
    };

    void Prepared() override;
    void Advance(double seconds) override;
    void Enter(size_t layer, const AnimationState& state) override;
    void Compose(WorldOrder& world) override { world.Group(sortingLayer, order); }

    void Build();
    void FinishLoading();
    void AddJoints();
    Joint JointFor(const AnimationTrack& track) const;
    void MarkChangedJoints(size_t layer);
    void FindTargets();
    void Pose(float seconds);
    Ref<Object> Part(const std::string& name) const;
    float Measure(const Object& part, AnimatedValue value) const;

    Asset<FigureDrawing> drawing = std::make_shared<FigureDrawing>();
    std::string look;
    Ref<Object> body; // a copy of the look's parts
    std::vector<Joint> joints;
    std::unordered_map<const AnimationTrack*, size_t> jointIndexes;
    bool isLoaded = false;
    Event<> loaded;
};
