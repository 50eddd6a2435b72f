// SetSpriteBounds: tells the material of its object's picture which part of the texture the picture uses.

#include "engine/draw/SpriteRenderer.h"

class SetSpriteBounds : public Component {
private:
    void Created() override;
};
COMPONENT(SetSpriteBounds)

void SetSpriteBounds::Created() {
    const auto renderer = GetObject()->Get<SpriteRenderer>();
    const Rect area = renderer->sprite.area;
    const Vector2 size = renderer->sprite.texture->Size();
    // Left, right, top, bottom
    renderer->material->Set("_SpriteBounds", Vector4{area.x / size.x, area.Right() / size.x, area.y / size.y,
                                                     area.Bottom() / size.y});
    Object::Destroy(*this);
}
