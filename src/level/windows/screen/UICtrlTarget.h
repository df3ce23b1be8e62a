#pragma once
// One target of a level, on the panel over the board and in every pop-up that lists them: its picture, and
// how many are still missing or a tick. Slots are taken from a pool that all rows share and given back:
//
//   m_targets.push_back(UICtrlTarget::PopUICtrlTarget(row, target));
//   m_targets.back()->SetInfos(target, true);
//   UICtrlTarget::PushUICtrlTarget(m_targets);
#include "assets/ResourcePool.h"
#include "config/level/TargetData.h"
#include "ui/core/UICtrlBase.h"

namespace level {

// What is collected flies over the board: a place of the interface, on the page of this node, as seen there.
engine::Vec3 InBoardWorld(const engine::Node& node, engine::Vec3 position);

struct UIViewTarget : ui::UIViewBase {
  IMAGES(targetImage);
  TEXTS(targetNum);
  NODES(TargetCountObj, TargetImageObj, check, uncheck, CollectionEffRoot);
};

class UICtrlTarget : public ui::UICtrlBase<UICtrlTarget, UIViewTarget> {
 public:
  using List = std::vector<engine::Ref<UICtrlTarget>>;
  static constexpr int kCoin = 1;  // the type of coins

  static UICtrlTarget* PopUICtrlTarget(engine::Node* parent, const config::TargetData& data);
  static void PushUICtrlTarget(List& list);             // empties it
  static void FitRow(engine::Node& row, size_t count);  // as large as fits what the row lies in

  void SetInfos(const config::TargetData& data, bool isGameIn);  // in a level what is missing, else all
  void SetInfosCoin(int type);                                   // counts up from 0
  // After a level: a tick, what is missing, or the sign that something is. -1: as the target says.
  void SetStatus(const config::TargetData& data, int collectNum);
  void SetCount(int count);  // so many were collected; a negative one counts up
  static void OnCollected(const List& slots, int type, int count, bool showEffect);
  void SetCheck();
  void SetTargetIcon(int iconId);
  void SetNativePos();  // to the middle of its parent
  void SetParent(engine::Node* parent);
  int Type() const { return m_type; }

  void LoadCollectEff();
  void PlayEffect();
  void RecycleEffect();

  void Close() override;
  void OnEnd() override { RecycleEffect(); }

 private:
  void Refresh(const config::TargetData& data);
  void ShowIconOf(int type);
  void ShowNumber(int count);
  static inline List m_cacheList;  // idle ones; those that have gone with their window are passed over
  int m_type = 0, m_number = 0;
  engine::Ref<engine::Node> m_collectEff;
};

}  // namespace level
