// Pages with text and pictures for the grown-up, which can be left at any time. They fill the same parts, if
// their templates have them.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "older/lessons/UILessonActivity.h"

class PicturePage : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Fields(Archive& archive) override;

protected:
    struct Contents {
        std::string title, subTitle;
        std::vector<Sprite> images;
        std::vector<std::string> labels;
    };
    virtual Contents Read() const = 0;

private:
    Ref<CanvasText> title, subTitle;
    std::vector<Ref<CanvasImage>> images;
    std::vector<Ref<CanvasText>> labels;
};

class UILessonActivityOnboardingDefault : public PicturePage {
    Contents Read() const override;
};
class UILessonActivityOnboardingOneImage : public PicturePage {
    Contents Read() const override;
};
class UILessonActivityOnboardingThreeCards : public PicturePage {
    Contents Read() const override;
};
class UILessonActivityOnboardingThreeCol : public PicturePage {
    Contents Read() const override;
};
class UILessonActivityImageText : public PicturePage {
    Contents Read() const override;
};
