/*
 * Moves what a list has gathered so far into a list of its own, tied to a half-size picture.
 * StartFrame must run before the frame's first Lay: it sets the size and makes the kept pictures
 * available again, which Lay then takes in order. Things and ShowSameAs let a caller notice that
 * something behind has changed.
 */
#include "engine/draw/Veils.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/RenderTexture.h"
#include "engine/loop/Time.h"

namespace engine {
namespace {

constexpr float kScale = 0.5f;
constexpr double kStaysUnused = 10;  // seconds

struct Kept {
  std::shared_ptr<RenderTexture> picture;
  double usedAt;
};
std::vector<Kept>& Pictures() {
  static auto& pictures = *new std::vector<Kept>;
  return pictures;
}
size_t s_taken = 0;  // in this frame
Vec2 s_size;

RenderTexture& TakePicture() {
  const int width = int(s_size.x), height = int(s_size.y);
  // Taken from the front, so the one at the back has been unused the longest and StartFrame can
  // drop from there.
  if (s_taken == Pictures().size()) Pictures().push_back({RenderTexture::Create(width, height), 0});
  Kept& kept = Pictures()[s_taken++];
  kept.usedAt = Time::Real();
  kept.picture->Resize(width, height);
  return *kept.picture;
}

}  // namespace

void Veils::StartFrame(Vec2 pageSize) {
  s_taken = 0;
  // Rounded up: a page 1081 wide gets a picture of 541.
  s_size = {std::ceil(pageSize.x * kScale), std::ceil(pageSize.y * kScale)};
  while (!Pictures().empty() && Time::Real() - Pictures().back().usedAt > kStaysUnused) Pictures().pop_back();
}

void Veils::Lay(DrawList& list) {
  if (m_count == m_behind.size()) m_behind.emplace_back();
  Behind& behind = m_behind[m_count++];
  behind.picture = &TakePicture();
  list.MoveBehind(behind.list, *behind.picture);
}

uint64_t Veils::Things(uint64_t before) const {
  for (const Behind& behind : std::span(m_behind).first(m_count)) {
    // The last vertex belongs to the sheet, so its colour tells how dark it is.
    for (const uint64_t more : {behind.list.Things(), uint64_t(behind.list.Vertices().back().color),
                                uint64_t(reinterpret_cast<uintptr_t>(behind.picture)),
                                uint64_t(behind.picture->Width()), uint64_t(behind.picture->Height())}) {
      before = before * 31 + more;
    }
  }
  return before;
}

bool Veils::ShowSameAs(const Veils& other) const {
  // Entries past the count are left from earlier use and must not be compared.
  return m_count == other.m_count && std::equal(m_behind.begin(), m_behind.begin() + ptrdiff_t(m_count),
                                                other.m_behind.begin(), [](const Behind& a, const Behind& b) {
                                                  return a.picture == b.picture && !a.picture->IsLost() &&
                                                         a.list.ShowsSameAs(b.list);
                                                });
}

}  // namespace engine
