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
    const Vector2 whole = renderer->sprite.texture->Size();
    // Left, right, top, bottom
    renderer->material->Set("_SpriteBounds", Vector4{area.x / whole.x, area.Right() / whole.x,
                                                     area.y / whole.y, area.Bottom() / whole.y});
    Object::Destroy(*this);
}
