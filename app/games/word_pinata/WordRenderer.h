// WordRenderer: a sweet that flies up with a word on it, then falls back down.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/draw/SortingGroup.h"
#include "engine/input/PointerHandler.h"
#include "engine/motion/Figure.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Script.h"

struct WordRendererColors {
    Color lightShade, mainShade, darkShade;
    FIELDS(lightShade, mainShade, darkShade)

    std::vector<Color> All() const { return {lightShade, mainShade, darkShade}; }
};

class WordRenderer : public Script, public PointerHandler {
public:
    static inline Event<Vector2> Tapped; // the world position where a word was touched

    // Call this only once for each card: every call with a wrong word shrinks the card's hit box.
    void SetWord(const std::string& word, const WordRendererColors& colors, bool isCorrect);
    const std::string& GetWord() const { return wordText->text; }
    const WordRendererColors& Colors() const { return currentColors; }

    bool CanBeTapped() const { return canBeTapped; }
    bool IsAt(Vector2 position) const { return hitBox->Contains(position); }

    void ShowTutorial() { tutorialFingerTap->SetActive(true); }
    // After a wrong tap, all words fall. The tapped one also shows that it was wrong.
    void HitWordIncorrect(bool showErrorOverlay);
    void FadeOutText(); // also makes the word ignore taps

    void Fields(Archive& archive) override;

private:
    void Started() override;
    void Frame() override;
    void PointerDown(const WorldPointer& pointer) override { Tapped(pointer.world); }
    static int NextOrder(); // in front of all earlier words

    Ref<Figure> sweet;
    Ref<CanvasText> wordText;
    Ref<BoxCollider> hitBox;
    Ref<Body> body;
    Ref<SortingGroup> sorting;
    Ref<Object> tutorialFingerTap, errorOverlay;

    WordRendererColors currentColors;
    bool canBeTapped = true;
    float heightOutOfView = 0; // below the screen

    static inline int currentLayeringIndex = 0;
};
