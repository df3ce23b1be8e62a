#pragma once
// Leads a new player through the first levels: step by step the screen shows what to do, and only that can be
// done. A guide never shows what the board doesn't allow: then it is over.
//
//   NewbieGuideManager::Instance().OnLevelShown();             // by the screen of a level
//   if (NewbieGuideManager::Instance().MayMove(from, to)) ...  // by the player's finger
#include <optional>

#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "level/guides/NewbieGuideTable.h"

namespace board {
class Tiled;
}

namespace level {

enum class NewGuideState { Wait = 0, Showing = 1, Disable = 2 };  // Wait: for the first move

class NewbieGuideManager : public core::SingletonBase<NewbieGuideManager> {
 public:
  static bool GetIsGuideLevel(int level);

  void Forget();  // what was shown on the last board: another one is built
  void OnLevelShown();
  void ShowAMove();  // one that the resting board offers, whatever it looks like
  bool IsGuiding() const { return m_state != NewGuideState::Disable; }
  bool MayMove(const board::Tiled& from, const board::Tiled* to) const;  // null: it is tapped
  bool IsAboutToShow(const board::Tiled& tiled) const;                   // what lies there must stay

  // --- by the guide's window ---
  void OnStepDone();  // the next one
  void OnSkip();

 private:
  friend class core::SingletonBase<NewbieGuideManager>;
  NewbieGuideManager();
  void OnBoardReady();
  void OnMoveBegins();
  void OnBoardRests();
  const NewbieGuideData* Next() const;  // null after the last step
  void ShowNext();
  void Show(const NewbieGuideData& step);
  engine::Task<> OpenOnceCollected(const NewbieGuideData* step);
  void Open(const NewbieGuideData& step);
  void KeepBottomFree(bool isFree);
  void End();
  static bool CanBeDone(const NewbieGuideData& step);

  NewGuideState m_state = NewGuideState::Disable;
  const NewbieGuideData* m_shown = nullptr;  // null between two steps
  std::optional<NewbieGuideData> m_move;     // of a level that has no other steps
  int m_step = 0;
  bool m_isBottomFree = false;
};

}  // namespace level
