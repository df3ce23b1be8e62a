#include "areas/AreaBehindBoard.h"

#include <algorithm>

#include "core/GameServices.h"
#include "core/utils/Objects.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Time.h"

namespace areas {
namespace {

using engine::Node;
using engine::Picture;

constexpr int kLayer = 21;  // the screen's camera sees it, too
constexpr int kWidth = 135, kHeight = 240;
constexpr float kPageWidth = 10.8f, kPageHeight = 19.2f;

// Each pixel becomes the mean of those up to `reach` before and behind it, in a row or in a column.
Picture Blurred(const Picture& sharp, int reach, int alongX, int alongY) {
  Picture soft(sharp.Width(), sharp.Height());
  for (int y = 0; y < sharp.Height(); ++y) {
    for (int x = 0; x < sharp.Width(); ++x) {
      int r = 0, g = 0, b = 0;
      for (int i = -reach; i <= reach; ++i) {
        const Picture::Pixel& from = sharp.At(std::clamp(x + i * alongX, 0, sharp.Width() - 1),
                                              std::clamp(y + i * alongY, 0, sharp.Height() - 1));
        r += from.r, g += from.g, b += from.b;
      }
      const int count = 2 * reach + 1;
      soft.At(x, y) = {uint8_t(r / count), uint8_t(g / count), uint8_t(b / count), 255};
    }
  }
  return soft;
}

// Out of focus and a little hazy, so that the board stands out.
Picture Softened(Picture picture) {
  constexpr int kTimes = 2, kReach = 1;
  for (int i = 0; i < kTimes; ++i) picture = Blurred(Blurred(picture, kReach, 1, 0), kReach, 0, 1);
  const auto hazy = [](uint8_t value, int haze) { return uint8_t((value * 4 + haze) / 5); };
  for (Picture::Pixel& pixel : picture.Pixels()) {
    pixel = {hazy(pixel.r, 214), hazy(pixel.g, 238), hazy(pixel.b, 255), 255};
  }
  return picture;
}

engine::Color LightOf(level::LevelKind kind) {
  switch (kind) {
    case level::LevelKind::Hard:  // dusk
      return engine::Color::Hex(0xB9A2F2);
    case level::LevelKind::SuperHard:  // a red evening
      return engine::Color::Hex(0xF59A8C);
    case level::LevelKind::OneHitWin:
      return engine::Color::Hex(0xFFE39A);
    default:
      return {};
  }
}

}  // namespace

engine::Task<> AreaBehindBoard::Take(engine::Ref<Node> area, level::LevelKind kind) {
  PutLensAway();
  engine::Camera* screen = core::GameServices::Current().Camera2D();
  if (!area || !screen) co_return;
  const auto texture = engine::RenderTexture::Create(kWidth, kHeight);
  m_area = area;
  m_lens = Node::Create("Lens", &GetNode());
  m_lens->SetLocalPosition({0, 0, -10});
  auto* lens = m_lens->Add<engine::Camera>();
  lens->order = screen->order - 1;
  lens->cullingMask = 1u << kLayer;
  lens->target = texture;
  core::Utility::SetLayers(*area, kLayer);
  constexpr int kAboveArea = 10'000;  // the last level's picture, until the next one is there
  if (auto* last = GetNode().Get<engine::SpriteRenderer>()) last->sortingOrder = kAboveArea;

  // A level's tasks run with its steps, of which a slow frame has several before anything is drawn.
  const engine::Ref<Node> taking = m_lens;
  const auto isDrawn = [start = engine::Time::Frame()] { return engine::Time::Frame() > start + 1; };
  co_await engine::Until(isDrawn, Alive());
  if (!taking || taking.Get() != m_lens.Get()) co_return;  // home is back, or another level
  const auto soften = [sharp = texture->Read()] { return Softened(sharp); };
  Picture soft = co_await engine::OnPool(soften);
  if (!taking || taking.Get() != m_lens.Get()) co_return;
  auto* renderer = GetNode().Get<engine::SpriteRenderer>();
  if (!renderer) renderer = GetNode().Add<engine::SpriteRenderer>();
  renderer->sprite =
      engine::Sprite::Create(engine::Texture::Create(std::move(soft), engine::Texture::Filter::Linear), {},
                             {0.5f, 0.5f}, kWidth / kPageWidth);
  renderer->color = LightOf(kind);
  renderer->SetEnabled(true);
  area->SetActive(false);
  PutLensAway();
}

// The page is as large as the screen's camera needs it.
void AreaBehindBoard::OnLate() {
  if (!m_lens) return;
  const float half = GetNode().ToWorld({0, kPageHeight / 2, 0}).y - GetNode().ToWorld({}).y;
  m_lens->Get<engine::Camera>()->orthographicSize = half;
}

void AreaBehindBoard::Hide() {
  PutLensAway();
  if (auto* renderer = GetNode().Get<engine::SpriteRenderer>()) renderer->SetEnabled(false);
}

void AreaBehindBoard::PutLensAway() {
  if (m_area) core::Utility::SetLayers(*m_area, 0);
  if (auto* renderer = GetNode().Get<engine::SpriteRenderer>()) renderer->sortingOrder = 0;
  if (m_lens) m_lens->Destroy();
  m_area = nullptr;
  m_lens = nullptr;
}

}  // namespace areas
