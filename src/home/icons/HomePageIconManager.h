#pragma once
// Knows all event icons of the home page, and which of them are there now: at most six at each side, and six
// of the merge events. Where more are due, those of the highest priority stay; what is met before each level, too,
// comes only where few others are. HomeIcons.h has an example.
#include <set>
#include <vector>

#include "core/SingletonBase.h"
#include "home/HomeIcons.h"
#include "home/icons/RegisteredIcons.h"

namespace config {
enum class LevelGroupType;
}

namespace home {

enum class EnLastGameState;

namespace event {
inline constexpr Event<> OnHomePageIconOver{"OnHomePageIconOver"};  // one has to say goodbye
}  // namespace event

class HomePageIconManager : public core::SingletonBase<HomePageIconManager> {
 public:
  using Infos = std::vector<HomepageIconInfo>;
  static constexpr int SingleSideIconMaxTall = 6;
  static constexpr float TimeSpan = 1;  // seconds between two SpanTicks of an icon

  // Once, when the player is known. One without a row in HomePageIconTable isn't there.
  void RegisterAll(const std::vector<RegisteredIcon>& icons = RegisteredIcons());

  const Infos& IconInfos() const { return m_allIconInfos; }  // all, from the top
  const Infos& GetCurStateIconInfos();                       // those to be shown now, from the top
  const HomepageIconInfo* InfoOf(enIconType type) const;     // null for one that isn't registered
  static bool IconShouldShow(const HomepageIconInfo& info);
  bool IsActiveInHomePageGroup(enIconType type) const;
  int CountActiveIconsOnSide(int posSymbol, enIconType excludeType) const;
  bool HasAvailableSlotForIcon(enIconType type) const;
  static bool IsMergeHomePageIcon(enIconType type);
  HomeIcon* CreateIcon(const HomepageIconInfo& info, engine::Node* attachPoint) const;

  // --- what events tell ---
  void OnDynamicConservativeCheck(bool open, enIconType type);  // one has opened or closed
  // It has ended, and had nothing more to show: its icon says so until that was seen, if need be after the next level.
  void OnEventOver(enIconType type);
  void OnGoodbyeSeen(enIconType type) { m_over.erase(type); }
  bool IsOver(enIconType type) const { return m_over.contains(type); }

  // --- the player's way; called by GameEntryManager and when a level is won ---
  void OnGameSuccess();
  void OnLogin2Main();
  void OnBack2Main(config::LevelGroupType levelType, EnLastGameState gameState);
  void OnLoginBatchCompensation();

  // --- the game doesn't call these yet ---
  const Infos& CurStateIconInfos() const { return m_curStateIconInfos; }  // as they were last
  void ClearAllIconUI();
  void RefreshIcons();  // all anew; home is built anew instead

 private:
  void Register(const RegisteredIcon& icon, bool isPurchaseMode);
  bool IsCollectDue() const;

  std::vector<RegisteredIcon> m_icons;
  Infos m_allIconInfos, m_curStateIconInfos;
  std::set<enIconType> m_over;
};

}  // namespace home
