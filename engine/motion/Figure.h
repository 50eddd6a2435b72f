// Figure: somebody who acts: drawn in parts, with looks, moods and moves that all have names.
//
//     <Object name="Jumper" position="-12 0"><Figure drawing="Figures/Jumper" look="Character Min"/></Object>
//
//     figure->Set("isSpace", true);
//     figure->Fire("triggerJump000");
//
// A new move begins in the pose of the one before, and brings back what it doesn't move itself. Names that
// its drawing doesn't have do nothing. content/README.md tells how to draw one; a CameraPicture shows one on
// a page.
#pragma once

#include "engine/base/Event.h"
#include "engine/draw/WorldOrder.h"
#include "engine/motion/AnimatedObject.h"
#include "engine/motion/AnimationPlayer.h"
#include "engine/motion/FigureDrawing.h"

class Figure : public AnimationPlayer {
public:
    // Whether its pictures can be seen.
    bool IsLoaded() const { return isLoaded; }
    // Calls now if it is loaded, or as soon as it is. An owner has one handler at a time.
    void WhenLoaded(const Kept& owner, std::function<void()> handler);

    void SetDrawing(Asset<FigureDrawing> drawing);
    const FigureDrawing& Drawing() const { return *drawing; }
    // Begins anew in that look, with all switches and colours as they are drawn.
    void SetLook(const std::string& name);
    const std::string& Look() const { return look; }

    bool Fire(const std::string& trigger); // tells whether it has such a move
    void Set(const std::string& name, bool on);
    void SetColor(const std::string& name, Color color);
    Color GetColor(const std::string& name) const;
    // Where a part is, as drawings have it: to the right of where the figure stands, downwards, clockwise.
    float Number(const std::string& name) const;

    Vector2 Size() const { return drawing->size; } // in its own units
    Rect Bounds() const;                           // in the world

    // The figure's parts stay together among the other things of the world.
    SortingLayer sortingLayer = SortingLayer::Default;
    int order = 0;

    void Fields(Archive& archive) override;

private:
    // One value of one part, on its way to where the moves want it.
    struct Joint {
        AnimatedObject part;
        AnimatedValue value;
        float drawn, shown;
        float wanted = 0;
        float speed = 0;               // of what is shown
        float behind = 0, closing = 0; // how far it still is from what is wanted, and how fast that changes
        bool isTaken = false;          // by a new move

        void Follow(float seconds);
        float Way(float from, float to) const;
    };

    void Prepared() override;
    void Advance(double seconds) override;
    void Enter(size_t layer, const AnimationState& state, double time) override;
    void Compose(WorldOrder& world) override { world.Group(sortingLayer, order); }

    void Build();
    void AddJoints();
    void Pose(float seconds);
    Ref<Object> Part(const std::string& name) const;

    Asset<FigureDrawing> drawing = std::make_shared<FigureDrawing>();
    std::string look;
    Ref<Object> body; // a copy of the look's parts
    std::vector<Joint> joints;
    std::unordered_map<const AnimationTrack*, size_t> jointOf;
    bool isLoaded = false;
    Event<> loaded;
};
