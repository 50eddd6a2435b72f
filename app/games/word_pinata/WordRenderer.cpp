#include "app/games/word_pinata/WordRenderer.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(WordRenderer)

void WordRenderer::Fields(Archive& archive) {
    EACH_FIELD(archive, sweet, wordText, hitBox, body, sorting, tutorialFingerTap, errorOverlay);
}

void WordRenderer::SetWord(const std::string& word, const WordRendererColors& colors, bool isCorrect) {
    wordText->text = word;
    currentColors = colors;
    if (!isCorrect) hitBox->size *= 0.75f; // wrong words are harder to hit
    sweet->SetLook(CollectionExtensions::GetRandomEntry(sweet->Drawing().looks).name);
    sweet->SetColor("lightShade", colors.lightShade);
    sweet->SetColor("mainShade", colors.mainShade);
    sweet->SetColor("darkShade", colors.darkShade);
    sorting->order = NextOrder();
}

int WordRenderer::NextOrder() {
    ++currentLayeringIndex;
    return currentLayeringIndex;
}

void WordRenderer::Started() { heightOutOfView = GetObject()->Position().y - hitBox->size.x; }

void WordRenderer::Frame() {
    if (body->velocity.y < 0 && GetObject()->Position().y < heightOutOfView) GetObject()->Destroy();
}

void WordRenderer::HitWordIncorrect(bool showErrorOverlay) {
    constexpr float Spin = 25, TextAlpha = 0.5f, Scale = 0.85f;
    canBeTapped = false;
    wordText->color.a = TextAlpha;
    body->velocity = {0, -1};
    body->spin = Random::Range(-Spin, Spin);
    sorting->order = NextOrder() - 100; // behind all the others
    errorOverlay->SetActive(showErrorOverlay);
    tutorialFingerTap->SetActive(false);
    ObjectTweens::Scale(GetObject(), {Scale, Scale, 1}, 0.5);
}

void WordRenderer::FadeOutText() {
    canBeTapped = false;
    tutorialFingerTap->SetActive(false);
    ObjectTweens::Fade(wordText, 0, 0.5);
}
