#include "older/activities/UIRewardBox.h"

#include "engine/motion/ObjectTweens.h"
#include "engine/sound/SoundSource.h"

COMPONENT(UIRewardBox)

const Messages& UIRewardBox::Handlers() const {
    static const Messages all{{"OnClicked", &UIRewardBox::OnClicked}};
    return all;
}

void UIRewardBox::Fields(Archive& archive) {
    EACH_FIELD(archive, box, top, bottom, disc, picture, hand, confetti, openClip);
}

void UIRewardBox::Setup(const LessonActivityRewardData& data, Color color) {
    top->color = bottom->color = disc->color = color;
    picture->sprite = data.rewardImage;
    rewardClip = data.rewardClip;
}

void UIRewardBox::OnClicked() {
    if (isOpen) return;
    isOpen = true;
    Start(Open());
}

Routine UIRewardBox::Open() {
    GetObject()->Send("RewardPreBoxOpenedMsg", 0, Object::Reach::Ancestors);
    const auto sound = GetObject()->Get<SoundSource>();
    sound->PlayOnce(openClip);
    const Ref<Object> lid = top->GetObject(), inside = disc->GetObject();
    ObjectTweens::LocalPosition(lid, &Vector3::y, lid->localPosition.y + 700, 0.5);
    ObjectTweens::LocalRotation(lid, 40, 0.5);
    for (auto& part : box->GetAllBelow<CanvasImage>()) part->FadeTo(0, 0.5);
    confetti->SetActive(true);
    inside->SetActive(true);
    inside->localScale = {0.3f, 0.3f, 1};
    ObjectTweens::Scale(inside, {1, 1, 1}, 0.5).SetEase(Ease::OutBack);
    co_await Seconds(0.6);
    sound->PlayOnce(Resources::Load<SoundClip>(rewardClip));
    GetObject()->Send("RewardBoxOpenedMsg", 0, Object::Reach::Ancestors);
}
