/*
 * Sets up the knock ball map from content/ and plays on it by steps of the loop, without waiting
 * for real time. Start puts a level and a number of balls in place, Shoot aims and fires, and
 * Settle runs the loop until the things have come to rest. PlayLevel repeats these with aims that
 * miss by chance, to measure how many balls a level takes.
 */
#include "support/KnockBallField.h"

#include <algorithm>
#include <filesystem>
#include <random>

#include "engine/content/Template.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "events/knockball/KnockBallTables.h"
#include "support/Content.h"
#include "support/Pictures.h"
#include "support/Player.h"
#include "support/Windows.h"

namespace tests {

using engine::Loop;
using engine::Vec3;
using namespace events;

KnockBallField::KnockBallField() {
  LoadWindowContent();
  for (const auto& file : std::filesystem::directory_iterator(SourceFolder() / "content/models"))
    engine::Content::AddBuiltIn("models/" + file.path().stem().string(),
                                *engine::Files::Read(file.path().string()));
  LoadTables({"KnockBallItemConfigTable"});
  m_map = engine::Instantiate("KnockBallMapRoot")->Get<KnockBallMapRoot>();
}
KnockBallField::~KnockBallField() {
  if (m_map) m_map->Shutdown();
}

std::vector<int> KnockBallField::AllLevels() {
  std::vector<int> ids;
  for (const auto& file : std::filesystem::directory_iterator(SourceFolder() / "content/knockball"))
    ids.push_back(std::stoi(file.path().stem().string()));
  // The directory gives the files in no fixed order.
  std::ranges::sort(ids);
  return ids;
}

KnockBallLevelSource KnockBallField::Read(int levelId) {
  const std::string file = "knockball/" + std::to_string(levelId) + ".txt";
  return ParseKnockBallLevel(ReadContent(file), file);
}

void KnockBallField::Start(const KnockBallLevelData& level, int balls) {
  m_map->StartLevel(level);
  m_map->Cannon()->SetBalls(balls);
}

std::vector<KnockBallItem*> KnockBallField::Things() const {
  return m_map->GetNode().AllInChildren<KnockBallItem>();
}

std::vector<Vec3> KnockBallField::Places() const {
  std::vector<Vec3> places;
  for (const KnockBallItem* thing : Things()) places.push_back(thing->GetNode().Position());
  return places;
}

void KnockBallField::Shoot(Vec3 at) {
  m_map->Cannon()->AimAt(at);
  m_map->Cannon()->Fire(at);
}

void KnockBallField::Settle(int mostSteps) {
  // At the moment of the shot the things may all still be at rest, which would end the wait below
  // before the ball has reached them. So these steps run first, and they come on top of mostSteps.
  constexpr int kFlight = 40;  // steps
  Loop::RunSteps(kFlight);
  Loop::RunUntil([this] { return std::ranges::none_of(Things(), &KnockBallItem::IsPhysicsActive); },
                 mostSteps);
}

// Height counts fully and depth by 0.4: a thing at y 1, z 0 is worth 1.0 and goes before one at y
// 0.5, z 2, worth 1.3. At least one thing must be left.
Vec3 KnockBallField::LowestOfNearest() const {
  const auto worth = [](const KnockBallItem* thing) {
    const Vec3 place = thing->GetNode().Position();
    return place.y + place.z * 0.4f;
  };
  const std::vector<KnockBallItem*> things = Things();
  return (*std::ranges::min_element(things, {}, worth))->GetNode().Position();
}

// Who gets nowhere tries beside it.
int KnockBallField::PlayLevel(const KnockBallLevelData& level, unsigned seed, float miss, int most) {
  std::mt19937 chance(seed);
  // Maps the generator's 32 bits to the range from -1 to 1, so the same seed gives the same shots.
  const auto random = [&] { return float(chance()) / 2147483648.f - 1; };
  Start(level, most);
  size_t left = Things().size();
  int vain = 0, balls = 0;
  while (left > 0 && balls < most) {
    // The first ball in vain changes nothing; from the second on the spread grows by 0.15 each
    // time. With a miss of 0.2, three balls in vain give 0.5. A ball that removes something sets
    // it back.
    const float by = miss + float(std::max(vain - 1, 0)) * 0.15f;
    Shoot(LowestOfNearest() + Vec3(random() * by, random() * by / 2, 0));
    ++balls;
    Settle();
    vain = Things().size() < left ? 0 : vain + 1;
    left = Things().size();
  }
  return balls;
}

}  // namespace tests
