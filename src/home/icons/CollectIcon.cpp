#include "home/icons/CollectIcon.h"

#include "app/device/AudiosManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/GainFactor.h"
#include "engine/loop/Time.h"
#include "home/icons/HomePageIconManager.h"

namespace home {

void CollectIcon::InitCtrl() {
  HomeIcon::InitCtrl();
  AddEvent(event::OnCollectIconSettleEnd, engine::On<&CollectIcon::OnCollectIconSettleEnd>(this));
}

void CollectIcon::OnCollectIconSettleEnd(enIconType type) {
  if (type == IconInfo().Type) m_isSettled = true;
}

bool CollectIcon::IsCollectDue() const {
  const home::CollectIconHelper& helper = IconInfo().CollectHelper;
  return helper && HomePageIconManager::IconShouldShow(IconInfo()) &&
         helper.CollectMgr->CurrentCollectNum() > 0;
}

void CollectIcon::ShowCollect(float delay) {
  m_isCollecting = true;
  m_isJumpToEnd = false;
  Collect(delay, Alive()).Start();
}

engine::Task<> CollectIcon::Collect(float delay, engine::CancelToken alive) {
  ICollectIconManager& manager = *IconInfo().CollectHelper.CollectMgr;
  const double start = engine::Time::Scaled() + double(delay);
  auto isDue = [this, start] { return m_isJumpToEnd || engine::Time::Scaled() >= start; };
  co_await engine::Until(isDue);
  if (!m_isJumpToEnd) co_await Fly(alive);
  if (manager.CheckIconSettle()) co_await Settle(alive);
  manager.SyncTempData();
  m_isCollecting = false;
  OnCollected();
}

engine::Task<> CollectIcon::Fly(engine::CancelToken) {
  constexpr int kAppearAudio = 214;
  auto* group = ui::GUIManager::Instance().AddUIItem<UIIconCollectGroup>(&IconView().GetNode());
  if (!group) co_return;
  app::AudiosManager::Instance().PlayOneShot(kAppearAudio);
  ICollectIconManager& manager = *IconInfo().CollectHelper.CollectMgr;
  const int count = manager.CurrentCollectNum();
  group->Fly({.count = count,
              .sprite = IconCollectItemImgName(),
              .isLeft = IconInfo().IsLeft(),
              .icon = IconView().Root_rect ? &IconView().Root_rect->GetNode() : nullptr});
  if (const auto* event = dynamic_cast<const boosters::IBuffSystemActivity*>(&manager))
    boosters::TellFactor(*group->CollectCountTxt, count, boosters::LastFactor(*event));
  const engine::Ref<UIIconCollectGroup> flying = group;
  auto isOver = [this, flying] { return m_isJumpToEnd || !flying || flying->HasLanded(); };
  co_await engine::Until(isOver);
  if (flying) flying->Recycle();
}

engine::Task<> CollectIcon::Settle(engine::CancelToken) {
  m_isSettled = false;
  IconInfo().CollectHelper.CollectMgr->IconSettleResult();
  co_await engine::Until([this] { return m_isJumpToEnd || m_isSettled; });
}

}  // namespace home
