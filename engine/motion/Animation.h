// Animation: authored clips that move objects, and the states in which an Animator plays them.
//
//     <Animation>
//         <clips>
//             <Clip name="hop" loop="true">
//                 <tracks>
//                     <Track object="Body/Arm" value="Rotation">
//                         <Key time="0" value="0"/>
//                         <Key time="0.5" value="40"/>
//                     </Track>
//                 </tracks>
//                 <calls><Call time="0.5" method="LandedMsg" argument="soft"/></calls>
//             </Clip>
//         </clips>
//         <layers>
//             <Layer><State clip="hop"/><State clip="rest" next="hop" on="tired"/></Layer>
//         </layers>
//     </Animation>
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/motion/Curve.h"

ENUM(AnimatedValue, PositionX, PositionY, PositionZ, Rotation, Scale, ScaleX, ScaleY, Alpha, Red, Green, Blue,
     Active)

// One value of one object over time.
struct AnimationTrack {
    std::string object; // a path of names below the animator's object, or that object itself if empty
    AnimatedValue value = AnimatedValue::PositionX;
    Curve curve;
    void Fields(Archive& archive) {
        archive("object", object);
        archive("value", value);
        archive(Content, curve.keys);
    }
};

// Calls a method on the animator's object at a point in time.
struct AnimationCall {
    float time = 0;
    std::string method, argument;
    FIELDS(time, method, argument)
};

struct AnimationClip {
    std::string name;
    float length = 0; // defaults to the time of the last key
    bool loop = false;
    std::vector<AnimationTrack> tracks;
    std::vector<AnimationCall> calls; // sorted by time
    FIELDS(name, length, loop, tracks, calls)

    float Length() const;
};

// The state that a trigger leads to.
struct AnimationWay {
    std::string trigger, to;
    FIELDS(trigger, to)
};

struct AnimationState {
    std::string name; // defaults to the clip's name
    std::string clip;
    float speed = 1;
    std::string speedBy;    // a parameter that multiplies the speed
    std::string mix, mixBy; // another clip, and the parameter for how much of it to mix in, 0 to 1
    std::string next;       // the state that follows when the clip ends
    std::vector<AnimationWay> ways;
    std::string on;     // a trigger that leads here from any state
    std::string during; // a parameter that leads here from the layer's first state, and back once it's 0
    FIELDS(name, clip, speed, speedBy, mix, mixBy, next, ways, on, during)

    const std::string& Name() const { return name.empty() ? clip : name; }
};

struct AnimationLayer {
    std::vector<AnimationState> states; // it starts in the first one
    void Fields(Archive& archive) { archive(Content, states); }

    // By its own name or its clip's.
    const AnimationState* State(const std::string& name) const;
};

class Animation : public DataAsset {
public:
    std::vector<AnimationClip> clips;
    std::vector<AnimationLayer> layers; // later ones override earlier ones
    void Fields(Archive& archive) override;

    const AnimationClip* Clip(const std::string& name) const;

private:
    void CheckNames(const AnimationState& state, const AnimationLayer& layer, Archive& archive) const;
};
