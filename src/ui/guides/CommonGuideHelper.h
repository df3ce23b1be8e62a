#pragma once
// Guides point the player at something new, one step at a time. A step is shown at once, or waits among the
// pop-ups of home. A page is seen before it darkens: for a moment it answers all taps.
//
//   CommonGuideHelper::StartGuide({.Type = EnGuideType::enTeamUnlock,
//                                  .ResponseArea = uiview->TeamBtn_rect,
//                                  .ContentTxt = GameTable::GetStr(20411),
//                                  .EndAct = [] { user.IsTeamGuideSeen = true; }},
//                                 UIPopDefinitionEnum::POP_TEAM_UNLOCK);
//
// Where another step or a window may be in its way just then, it waits for them by StartGuideWhenFree. What its page notes
// of it belongs into StartAct: it may still be dropped.
//
// A button that was pressed ends the step. Whoever answers another tap does so himself:
//
//   CommonGuideHelper::TryCloseGuideAndGroupNext();
//
// One that isn't seen yet is over with it only if its target was tapped. Else it goes, and comes another time.
#include <deque>
#include <vector>

#include "core/EventDispatcher.h"
#include "engine/loop/Task.h"
#include "ui/guides/CommonGuideData.h"
#include "ui/popups/UIPopDefinitionEnum.h"

namespace ui {

class UIViewBase;

namespace event {
inline constexpr core::Event<EnGuideType> OnCommonGuideOpen{"OnCommonGuideOpen"};
inline constexpr core::Event<EnGuideType> OnCommonGuideClose{"OnCommonGuideClose"};
}  // namespace event

// Steps that follow each other.
class CommonGuideGroupData {
 public:
  CommonGuideGroupData& AddGuideData(OneStepCommonGuideData step, UIPopDefinitionEnum popId = {});

 private:
  friend class CommonGuideHelper;
  std::deque<std::pair<OneStepCommonGuideData, UIPopDefinitionEnum>> m_steps;
};

class CommonGuideHelper {
 public:
  using Step = std::shared_ptr<OneStepCommonGuideData>;

  // Nothing while another step is shown.
  static void StartGuide(OneStepCommonGuideData step,
                         UIPopDefinitionEnum popId = UIPopDefinitionEnum::UNDEFINED);
  static void StartGuide(CommonGuideGroupData group);  // nothing while another group runs
  // Once nothing else is explained and its target can be tapped, if it is still due then. Until it is shown, nobody
  // is guided. It comes once, however often it is asked for.
  static void StartGuideWhenFree(OneStepCommonGuideData step);

  static void TryCloseGuide();
  static void TryContinueGroupNext();
  static void TryCloseGuideAndGroupNext();
  static void ClearGuide();      // forgets all of them but those that still wait, and ends nothing
  static void OnTargetIsGone();  // there is nothing to point at any more: the guide is over, unseen
  // With all others, when home is left: the same, if it wasn't over.
  static void OnWindowIsGone(const Step& step);

  static bool IsType(EnGuideType type);
  static bool ContainsType(EnGuideType type);  // shown, or to come in its group
  static bool IsGuiding();
  static bool IsOn(const UIViewBase& page);  // a step is to be seen there

 private:
  static engine::Task<> OpenWhenLookedAround(Step step);
  static engine::Task<> OpenWhenFree(Step step);
  static bool FollowsAnother();  // the player has just been led here
  static inline Step s_curData;
  static inline std::vector<Step> s_waiting;  // until they can be seen
  static constexpr double kNever = -1e9;
  static inline double s_lastSeen = kNever;  // when a step ended, by Time::Scaled
  static inline std::optional<CommonGuideGroupData> s_curGroupData;
};

}  // namespace ui
