// ProgressBarCandySpawner: a jar with a small piñata sitting on it. The candy it eats collects in the jar.
#pragma once

#include "app/games/word_pinata/Pinata.h"

class ProgressBarCandySpawner : public Script, public PointerHandler {
public:
    void SetHeadColor(PinataColor color);
    void SpawnCandy(int count); // spread over a second
    void RemoveRecentObjects(); // makes the topmost pieces jump out of the jar
    void ResetProgressBar();

    // The small piñata's reactions to a tap, a mistake and candy. They all happen by themselves.
    void PinataHeadTapped();
    void PinataHeadError();
    void PinataHeadPulse();

    float Width() const;              // of the jar with the piñata, in world units
    float GetSafeAreaOffsetX() const; // the width of a notch on the right, in world units
    Ref<Object> VacuumDestination() const { return vacuumDestination; } // where candy flies to be eaten
    Color RandomColor() const;                                          // for a piece of candy

    void Fields(Archive& archive) override;

private:
    void PointerDown(const WorldPointer&) override { PinataHeadTapped(); }
    Routine AnimateSpawnCandy(int count);
    void SpawnRandomTemplate();
    Routine SettleCheck(Ref<Object> candy);
    void ShakeProgressBar();
    void ThrowOut(const Ref<Object>& candy);

    std::vector<Asset<ObjectTemplate>> templateList;
    std::vector<Color> candyColors;
    Ref<Figure> head;
    Ref<Object> jar, spawnPoint, spawnContainer, vacuumDestination;
    Asset<ObjectTemplate> candyLoseParticles;

    std::vector<Ref<Object>> spawnedObjects;
};
