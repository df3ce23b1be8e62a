/*
 * Paints the drops into a texture through a camera of their own, then draws that texture over the
 * level with the water's material. OnStarted builds the texture, the material and a node with the
 * camera and a Drops renderer. In each frame Drops first lets WaterLevel work out how far to lift
 * every drop, then Draw places one soft quad for each that is active. The drops' layer is hidden
 * from the screen's camera for as long as this component is enabled.
 */
#include "minigames/pins/PullPinsWater.h"

#include <cmath>

#include "core/GameServices.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"
#include "minigames/pins/PullPinsGame.h"
#include "minigames/pins/WaterLevel.h"

namespace minigames {

using engine::Texture;
using engine::Vec2;

namespace {

constexpr int kLayer = 28;  // of the drops, which only the picture's own camera sees

const std::shared_ptr<Texture>& SoftSpot() {
  // Made at the first call and never destroyed, so its end does not depend on the order in which
  // statics are torn down.
  static const std::shared_ptr<Texture>& texture = *new auto([] {
    constexpr int kSize = 48;
    engine::Picture picture(kSize, kSize);
    for (int y = 0; y < kSize; ++y) {
      for (int x = 0; x < kSize; ++x) {
        const Vec2 at = Vec2{float(x) + 0.5f, float(y) + 0.5f} / (kSize / 2.0f) - Vec2{1, 1};
        // 1 in the middle, falling to 0 at the circle's edge and staying there in the corners.
        // Halfway out it is 0.75, which squared and times 235 gives an alpha of 132.
        const float inside = engine::Clamp01(1 - at.Length() * at.Length());
        picture.At(x, y) = {255, 255, 255, uint8_t(std::lround(inside * inside * 235))};
      }
    }
    return Texture::Create(std::move(picture), Texture::Filter::Linear);
  }());
  return texture;
}

// What the shader is told of a drop, as shares of what it can be.
uint32_t ColorOf(float depth, float speed) {
  return engine::Color(engine::Clamp01(depth), engine::Clamp01(speed), 0).Packed();
}

// All drops at once.
class Drops final : public engine::Renderer {
 public:
  const PullPinsWater* water = nullptr;  // whose node is above this one
  std::vector<Water*> drops;
  engine::Rect Bounds() const override { return water->Bounds(); }
  void OnFrame() override {
    const Vec2 middle = water->GetNode().Position().XY();
    const float scale = water->GetNode().WorldScale().x;
    std::vector<WaterLevel::Drop> seen;
    // Inactive drops are passed on as not there instead of being left out, so that the index in
    // m_level stays that of drops. Places become cells from the water's middle, the unit
    // WaterLevel works in.
    for (const Water* drop : drops)
      seen.push_back({(drop->GetNode().Position().XY() - middle) / scale, drop->Speed(),
                      drop->GetNode().IsActiveInHierarchy()});
    m_level.Follow(seen, engine::Time::Delta());
  }
  void Draw(engine::DrawList& list) override {
    constexpr float kRadius = 0.43f;  // more than twice a drop's: it reaches the wall
    constexpr float kDeepest = 4, kQuickest = 8;
    std::vector<engine::Vertex> corners;
    for (size_t i = 0; i < drops.size(); ++i) {
      const engine::Node& drop = drops[i]->GetNode();
      if (!drop.IsActiveInHierarchy()) continue;
      const engine::Vec3 at = drop.Position();
      const float scale = drop.WorldScale().x, half = kRadius * scale;
      const float y = at.y + m_level.Lift(i) * scale;
      corners.resize(corners.size() + 4);
      // The colour carries numbers, not a tint: a drop 2 cells deep with a speed of 2 has half of
      // the red and a quarter of the green. The pointer into corners is used at once, since the
      // next resize may move them.
      engine::PlaceQuad(&corners[corners.size() - 4], {}, {at.x - half, y - half, 2 * half, 2 * half},
                        {0, 0, 1, 1}, ColorOf(m_level.Depth(i) / kDeepest, drops[i]->Speed() / kQuickest));
    }
    if (!corners.empty()) list.AddQuads(corners, *SoftSpot());
  }

 private:
  WaterLevel m_level;
};

}  // namespace

// The screen's camera leaves the drops out: they would lie around the water as a haze.
void PullPinsWater::OnEnabled() {
  Renderer::OnEnabled();
  if (engine::Camera* camera = core::GameServices::Current().Camera2D())
    camera->cullingMask &= ~(1u << kLayer);
}
// Gives the camera the layer back, so that the change in OnEnabled does not outlast the water.
void PullPinsWater::OnDisabled() {
  Renderer::OnDisabled();
  if (engine::Camera* camera = core::GameServices::Current().Camera2D()) camera->cullingMask |= 1u << kLayer;
}

void PullPinsWater::OnStarted() {
  std::vector<Water*> drops = GetNode().GetInParent<PullPinsGame>()->GetNode().AllInChildren<Water>(true);
  // Without drops m_picture stays empty, and Draw then leaves at once.
  if (drops.empty()) return;
  constexpr float kDots = 44;  // a cell
  // A level of 10 by 20 cells gets a picture of 440 by 880 pixels.
  m_picture = engine::RenderTexture::Create(int(size.x * kDots), int(size.y * kDots));
  m_material = std::make_shared<engine::Material>("PullPinsWater");
  m_material->SetVector("_Size", size.x, size.y);
  m_material->SetTexture("_Ground", Texture::Create(DepthsOf(ground->rows), Texture::Filter::Linear));
  engine::Node* lens = engine::Node::Create("Lens", &GetNode(), false);
  lens->SetLayer(kLayer);
  lens->SetPosition(GetNode().Position() + engine::Vec3{0, 0, -10});
  auto* camera = lens->Add<engine::Camera>();
  camera->order = -1000;
  camera->cullingMask = 1u << kLayer;
  camera->background = {0, 0, 0, 0};
  // Half the level's height in world units, so that the picture shows just the area of Bounds and
  // fits when it is drawn there.
  camera->orthographicSize = size.y * GetNode().WorldScale().y / 2;
  camera->target = m_picture;
  auto* painter = lens->Add<Drops>();
  painter->water = this;
  painter->drops = std::move(drops);
  // Comes last because Drops uses its water pointer without a check: camera and painter have to be
  // filled in before they run.
  lens->SetActive(true);
}

engine::Rect PullPinsWater::Bounds() const {
  // The x scale serves both directions, so the node has to be scaled evenly.
  const Vec2 whole = size * GetNode().WorldScale().x, middle = GetNode().Position().XY();
  return {middle.x - whole.x / 2, middle.y - whole.y / 2, whole.x, whole.y};
}

void PullPinsWater::Draw(engine::DrawList& list) {
  if (!m_picture) return;
  engine::Vertex corners[4];
  engine::PlaceQuad(corners, {}, Bounds(), {0, 0, 1, 1}, 0xFFFFFFFF);
  list.AddQuads(corners, *m_picture, m_material.get());
}

}  // namespace minigames
