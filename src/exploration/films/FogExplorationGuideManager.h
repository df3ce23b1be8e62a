#pragma once
// Points with a sentence at a thing that the player meets for the first time, until it is open. Touching the land takes the
// guide away; an important one comes back three seconds after the first touch, however many follow, and leads the player back to its thing.
// One that was read and has gone begins again only by a tap on its thing. An important one whose price comes up while another
// is there follows it.
#include "engine/loop/Task.h"
#include "engine/scene/Component.h"
#include "exploration/things/FogExplorationItem.h"

namespace exploration {

class FogExplorationGuideManager : public engine::Component {
 public:
  static constexpr float RESUME_DELAY_SEC = 3;
  enum class PropGuideState { None, Active, Hidden };

  static FogExplorationGuideManager* Instance();  // null while no land is shown
  PropGuideState State() const { return m_state; }
  bool IsPointingElsewhere(int itemId) const {
    return m_state == PropGuideState::Active && itemId != m_itemId;
  }
  int CurrentGuideID() const { return m_state == PropGuideState::None ? -1 : m_guideId; }

  void CheckGuideOnBubbleShow(int guideId, FogExplorationItem& item);  // its price is shown, or it lies there
  static void ReadAgain(int guideId);                                  // its thing was tapped
  void CompleteGuide();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Listen(bool on);
  void Take(FogExplorationItem& item);
  void TakeNext();
  void ShowGuideUI();
  void CloseGuideUI();
  void HandleInterrupt();
  void OnMapUserInput();
  void OnGoButtonTriggered(int taskId);
  void OnUnlocked(int itemId);
  engine::Task<> ComeBack(engine::CancelToken hidden);
  engine::Task<> LeadThere(bool always, engine::CancelToken hidden);

  PropGuideState m_state = PropGuideState::None;
  int m_guideId = 0, m_itemId = 0;
  engine::Ref<FogExplorationItem> m_item, m_next;
  bool m_comesBack = false, m_isComingBack = false;
  bool m_isHiddenByGoButton = false;  // then it waits for its thing's price
  engine::Ref<engine::Node> m_shown;
  engine::CancelSource m_hidden;
};

}  // namespace exploration
