#include "events/knockball/ui/KnockBallProgress.h"

#include "events/knockball/KnockBallActivityManager.h"
#include "rewards/flight/SimpleRewardManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ItemNumbers.h"
#include "rewards/ui/RewardTips.h"
#include "ui/core/GUIManager.h"

namespace events {

using rewards::RewardManager;

namespace {

constexpr float kItemScale = 0.55f, kItemSpacing = 160, kStartOffset = 100, kEndOffset = 100;
constexpr float kFlyScale = 0.75f, kFlyHeight = 1.2f;

}  // namespace

// ---------------------------------------------------------------- a prize

void KnockBallProgressItem::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(rewardBoxBtn, [this] { OnTap(); });
}

KnockBallProgressItem* KnockBallProgressItem::Spawn(engine::Node* parent, float scale) {
  auto* item = ui::GUIManager::Instance().AddUIItem<KnockBallProgressItem>("KnockBallProgressItem", parent);
  if (!item) return nullptr;
  item->GetNode().SetLocalScale(scale);
  auto& place = engine::RectTransform::Ensure(item->GetNode());
  place.SetAnchors({0.5f, 0.5f});  // a list in which it lay before has anchored it elsewhere
  place.SetAnchoredPosition({0, 0});
  return item;
}

std::vector<engine::Ref<KnockBallProgressItem>> KnockBallProgressItem::SpawnAll(engine::Node* parent,
                                                                                int rewardId, int boxId) {
  std::vector<engine::Ref<KnockBallProgressItem>> items;
  if (!parent || rewardId < 1) return items;
  const size_t count = boxId > 0 ? 1 : RewardManager::Instance().GetRewardBundle(rewardId).size();
  for (size_t i = 0; i < count; ++i) {
    KnockBallProgressItem* item = Spawn(parent, 1);
    if (!item) break;
    item->SetReward(rewardId, boxId, int(i));
    item->SetPassed(false);
    item->SetInteractive(true);
    items.push_back(item);
  }
  return items;
}

void KnockBallProgressItem::SetReward(int rewardId, int boxId, int bundleIndex) {
  m_rewardId = rewardId;
  if (m_rewardItem) m_rewardItem->Recycle();
  m_rewardItem = nullptr;
  const bool isBox = boxId > 0 && size_t(boxId) <= rewardBoxObjs.size();
  for (size_t i = 0; i < rewardBoxObjs.size(); ++i) rewardBoxObjs[i]->SetActive(isBox && int(i) == boxId - 1);
  if (isBox || rewardId < 1) return;
  const rewards::RewardList bundle = RewardManager::Instance().GetRewardBundle(rewardId);
  if (size_t(bundleIndex) < bundle.size())
    m_rewardItem = rewards::GUIItemNum::Create(itemRoot.Get(), bundle[size_t(bundleIndex)]);
  if (m_rewardItem) rewards::KeepReadable(*m_rewardItem, GetNode().LocalScale().x);
}

void KnockBallProgressItem::SetPassed(bool isPassed) {
  m_isPassed = isPassed;
  checkMark.SetActive(isPassed);
  if (m_rewardItem) m_rewardItem->SetNumVisible(!isPassed);  // it stands where the number was
}

void KnockBallProgressItem::OnTap() {
  if (m_rewardId > 0) rewards::ShowBundleTips(m_rewardId, GetNode(), ui::EArrowDirection::Down);
}

void KnockBallProgressItem::Recycle(float delay) {
  SetReward(0, 0);
  SetPassed(false);
  SetInteractive(true);
  UIItemBase::Recycle(delay);
}

// ---------------------------------------------------------------- the row

float KnockBallProgress::GetProgress(int levelIndex, int nodeCount) {
  if (levelIndex < 1 || nodeCount < 1) return 0;
  if (levelIndex > nodeCount) return 1;
  const float whole = kStartOffset + kItemSpacing * float(nodeCount - 1) + kEndOffset;
  return (kStartOffset + kItemSpacing * float(levelIndex - 1)) / whole;
}

void KnockBallProgress::RefreshView() {
  m_play.Cancel();
  m_isFilling = false;
  const auto levels = KnockBall().DisplayGroupLevels();
  const size_t count = size_t(KnockBall().DisplayNodeLevelCount());
  if (m_builtGroupId != KnockBall().DisplayGroupId() || m_items.size() != count) {
    RecycleView();
    for (size_t i = 0; i < count; ++i)
      m_items.push_back(KnockBallProgressItem::Spawn(itemContent.Get(), kItemScale));
    m_builtGroupId = KnockBall().DisplayGroupId();
  }
  for (size_t i = 0; i < count; ++i) {
    if (!m_items[i]) continue;
    const float x = progressBar->PlaceOf(GetProgress(int(i) + 1, int(count)));
    engine::RectTransform::Ensure(m_items[i]->GetNode()).SetAnchoredPosition({x, 0});
    m_items[i]->SetReward(levels[i].RewardId, levels[i].BoxId);
    m_items[i]->SetPassed(KnockBall().PassedLevelIndex() > int(i));
    m_items[i]->SetInteractive(false);
  }
  if (progressBar) progressBar->SetValue(GetProgress(KnockBall().PassedLevelIndex(), int(count)), false);
}

void KnockBallProgress::PlayLevelPassed(int levelId) {
  if (KnockBallLevelCode::GetGroupId(levelId) != m_builtGroupId || m_items.empty()) return RefreshView();
  m_play.Cancel();
  m_isFilling = true;
  PlayPass(levelId, m_play.Token()).Start();
}

engine::Task<> KnockBallProgress::PlayPass(int levelId, engine::CancelToken token) {
  const size_t index = size_t(KnockBallLevelCode::GetLevelIndex(levelId));
  for (size_t i = 0; i + 1 < index && i < m_items.size(); ++i) m_items[i]->SetPassed(true);
  co_await progressBar->SetValueByTweenAsync(GetProgress(int(index), int(m_items.size())), false);
  if (token.IsCancelled()) co_return;
  m_isFilling = false;
  if (index > m_items.size() || !m_items[index - 1]) co_return;
  KnockBallProgressItem& item = *m_items[index - 1];
  const bool wasPassed = item.IsPassed();
  item.SetPassed(true);
  if (!wasPassed) ShowRewards(levelId, item);
}

void KnockBallProgress::ShowRewards(int levelId, const KnockBallProgressItem& item) const {
  const auto* row = config::GameTable::KnockBallLevelRewardTableAsset.Lookup(levelId);
  if (!row || row->RewardId < 1) return;
  rewards::SimpleRewardGroup flight;
  for (const rewards::RewardData& reward : RewardManager::Instance().GetRewardBundle(row->RewardId))
    flight.items.push_back(
        {reward, item.GetNode().ToWorld(engine::Vec3{0, -kFlyHeight * 100, 0}), kFlyScale});
  if (!flight.items.empty()) rewards::SimpleRewardManager::Instance().PlayRewardEff(std::move(flight));
}

engine::Task<> KnockBallProgress::WaitProgressFilled() {
  engine::Ref<KnockBallProgress> self = this;
  const auto isFilled = [self] { return !self || !self->m_isFilling; };
  co_await engine::Until(isFilled);
}

void KnockBallProgress::RecycleView() {
  m_play.Cancel();
  m_isFilling = false;
  for (const auto& item : std::exchange(m_items, {})) {
    if (item) item->Recycle();
  }
  m_builtGroupId = -1;
}

}  // namespace events
