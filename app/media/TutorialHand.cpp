#include "app/media/TutorialHand.h"

#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

Held<TutorialHand> TutorialHand::Instantiate(bool hideOnAwake) {
    return Make<TutorialHand>(
        Resources::Load<LayoutTemplate>("Layouts/Components/TutorialHand")->Instantiate(), hideOnAwake);
}

void TutorialHand::SetTranslate(Vector2 points) { TopElement->Style().translate = points; }
Vector2 TutorialHand::Translate() const {
    const Translation translation = TopElement->Style().translate;
    return {translation.x.value, translation.y.value};
}
void TutorialHand::SetScale(float scale) { TopElement->Style().scale = scale; }
float TutorialHand::Scale() const { return TopElement->Style().scale.Get().x; }
void TutorialHand::SetOpacity(float opacity) { TopElement->Style().opacity = opacity; }
float TutorialHand::Opacity() const { return TopElement->Style().opacity; }
