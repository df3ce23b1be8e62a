/*
 * Checks that the lists of instances follow an order of their own and not the order in which types
 * were added. Small singletons named like the game's own note in a shared string when they are
 * made, and one of them throws. The first test adds managers out of order and reads that string;
 * the second collects posters twice into one vector.
 */
#include "app/ReflectionHelper.h"

#include <gtest/gtest.h>

#include "core/SingletonBase.h"
#include "engine/base/Log.h"

namespace {

std::string s_made;

struct Poster {
  virtual ~Poster() = default;
};
struct GiftBagManager : core::SingletonBase<GiftBagManager> {
  GiftBagManager() { s_made += "gifts "; }
};
// Its failure must be logged and must not keep the managers after it from being made.
struct LifeManager : core::SingletonBase<LifeManager> {
  LifeManager() { throw std::runtime_error("no lives"); }
};
struct LevelManager : core::SingletonBase<LevelManager> {
  LevelManager() { s_made += "levels "; }
};
struct RatingPopupManager : core::SingletonBase<RatingPopupManager> {
  RatingPopupManager() { s_made += "rating "; }
};
struct Poster_GemDash : Poster, core::SingletonBase<Poster_GemDash> {};
struct PosterMergePass : Poster, core::SingletonBase<PosterMergePass> {};

TEST(ReflectionHelperTest, ManagersAreMadeInTheirOrderAndAFailureStopsNoOther) {
  app::InstanceList<void> managers(app::ReflectionHelper::Managers());
  managers.Add<RatingPopupManager>();
  managers.Add<LifeManager>();
  managers.Add<GiftBagManager>();
  managers.Add<LevelManager>();
  engine::LogCapture log;
  app::ReflectionHelper::InitializeSingletonManagers(managers);
  // They were added as rating, lives, gifts, levels; the list brings them into its own order.
  EXPECT_EQ(s_made, "levels gifts rating ");
  EXPECT_TRUE(log.Has("making LifeManager failed: no lives"));
  // A type that has no place among the managers is refused as it is added.
  EXPECT_THROW(managers.Add<Poster_GemDash>(), std::logic_error);
}

TEST(ReflectionHelperTest, ListsAreAppended) {
  app::InstanceList<Poster> posters(app::ReflectionHelper::Posters());
  posters.Add<Poster_GemDash>();
  posters.Add<PosterMergePass>();
  std::vector<Poster*> result;
  posters.Get(result), posters.Get(result);
  // The poster that was added last comes first, and the second Get leaves what the first has put
  // there.
  Poster *first = &PosterMergePass::Instance(), *second = &Poster_GemDash::Instance();
  EXPECT_EQ(result, (std::vector<Poster*>{first, second, first, second}));
}

}  // namespace
