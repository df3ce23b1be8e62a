#include "areas/AreaBehindBoard.h"

#include <algorithm>
#include <array>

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
constexpr engine::Color kGold = engine::Color::Hex(0xFFE39A);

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

// A dramatic hour for what is hard to win: the same place below another sky.
struct Hour {
  std::array<engine::Color, 4> sky;  // from the top down to the horizon
  engine::Color ground;
};
constexpr Hour kDusk = {{engine::Color::Hex(0x1E2F86), engine::Color::Hex(0x5B4FC0),
                         engine::Color::Hex(0xC56FD0), engine::Color::Hex(0xFFB3C7)},
                        engine::Color::Hex(0x2E6A8C)};
constexpr Hour kRedEvening = {{engine::Color::Hex(0x3A1263), engine::Color::Hex(0xC42A56),
                               engine::Color::Hex(0xFF8A3C), engine::Color::Hex(0xFFDA6B)},
                              engine::Color::Hex(0x1F6272)};

// What is dark in the place stands dark before the sky, and all of it keeps some of its own colour.
Picture AtHour(Picture picture, const Hour& hour) {
  constexpr float kHorizon = 0.42f, kHaze = 0.1f;  // of the picture's height, from the top
  constexpr float kOwn = 0.25f;
  for (int y = 0; y < picture.Height(); ++y) {
    const float down = float(y) / float(picture.Height());
    const float step = std::min(down / kHorizon, 1.0f) * float(hour.sky.size() - 1);
    const size_t above = std::min(size_t(step), hour.sky.size() - 2);
    const engine::Color sky = Lerp(hour.sky[above], hour.sky[above + 1], step - float(above));
    const engine::Color light = Lerp(sky, hour.ground, std::clamp((down - kHorizon) / kHaze, 0.0f, 1.0f));
    for (int x = 0; x < picture.Width(); ++x) {
      Picture::Pixel& pixel = picture.At(x, y);
      const float bright = (0.3f * pixel.r + 0.59f * pixel.g + 0.11f * pixel.b) / 255;
      const auto lit = [&](uint8_t own, float lightOfIt) {
        const float toned = lightOfIt * 255 * (0.25f + 0.85f * bright);
        return uint8_t(std::min(engine::Lerp(toned, own * lightOfIt, kOwn), 255.0f));
      };
      pixel = {lit(pixel.r, light.r), lit(pixel.g, light.g), lit(pixel.b, light.b), 255};
    }
  }
  return picture;
}

Picture InLightOf(level::LevelKind kind, Picture picture) {
  switch (kind) {
    case level::LevelKind::Hard:
      return AtHour(std::move(picture), kDusk);
    case level::LevelKind::SuperHard:
      return AtHour(std::move(picture), kRedEvening);
    default:
      return picture;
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
  const auto soften = [kind, sharp = texture->Read()] { return InLightOf(kind, Softened(sharp)); };
  Picture soft = co_await engine::OnPool(soften);
  if (!taking || taking.Get() != m_lens.Get()) co_return;
  auto* renderer = GetNode().Get<engine::SpriteRenderer>();
  if (!renderer) renderer = GetNode().Add<engine::SpriteRenderer>();
  renderer->sprite =
      engine::Sprite::Create(engine::Texture::Create(std::move(soft), engine::Texture::Filter::Linear), {},
                             {0.5f, 0.5f}, kWidth / kPageWidth);
  renderer->color = kind == level::LevelKind::OneHitWin ? kGold : engine::Color();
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
