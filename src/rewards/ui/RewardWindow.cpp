#include "rewards/ui/RewardWindow.h"

#include <algorithm>
#include <limits>

#include "adverts/Adverts.h"
#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/motion/Sequence.h"
#include "home/HomeButtons.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/flight/CoinPictures.h"
#include "rewards/Looks.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ItemNumbers.h"

namespace rewards {

using adverts::Adverts;
using engine::CancelToken;
using engine::Ease;
using engine::Node;
using engine::Task;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr float kJumpTime = 0.57f, kBoxOpenTime = 0.25f;  // of a box
constexpr float kOpensItself = 5, kOpensAtOnce = 1;
constexpr float kItemTime = 0.43f, kItemInterval = 0.06f, kPopTime = 0.3f;
constexpr float kDoubleTime = 1.1f, kFadeTime = 0.18f;
constexpr float kLargestItem = 1.95f;  // one that comes alone fills the page
constexpr int kBoxJumpAudio = 572, kBoxOpenAudio = 573;

void PlaySound(int id) {
  if (id > 0) app::AudiosManager::Instance().PlayOneShot(id);
}

// How far the text reaches down into the items' field.
float RoomOfText(const UIViewReward& parts) {
  if (!parts.ContentText || !parts.ContentText->GetNode().IsActive()) return 0;
  const engine::RectTransform& root = *parts.RewardRoot_trans;
  const auto* text = engine::RectTransform::Of(parts.ContentText->GetNode());
  const float end = root.GetNode().ToLocal(text->WorldCorners()[0]).y;
  if (end < root.LocalRect().y) return 0;  // it stands below them
  return std::max(0.0f, root.LocalRect().Top() - end);
}

// What comes alone lights the page in its own colour, and a plate below it says what it is.
void ShowAlone(const UIViewReward& parts, const RewardData& reward) {
  Node* plate = parts.Frame ? parts.Frame->Find("PrizeName") : nullptr;
  const int name = reward.GetBoostData()->NameId;
  if (!plate || name < 1 || IsLook(reward) || reward.IsCardPack()) return;
  if (Node* rays = parts.Frame->Find("Rays")) {
    auto* light = rays->Get<engine::Image>();
    light->color = LightOf(reward.GetItemType()).WithAlpha((*light->color).a);
  }
  plate->Find("Label")->Get<ui::SimpleTextMeshPro>()->SetString(name);
  plate->SetActive(true);
  plate->SetLocalScale(0);
  engine::TweenScale(plate, 1, kPopTime).SetEase(Ease::OutBack);
}

}  // namespace

UIViewReward::UIViewReward() = default;
UIViewReward::~UIViewReward() = default;

UIViewReward& RewardWindow::Parts() const { return static_cast<UIViewReward&>(*View()); }

void RewardWindow::RegisterEvent() {
  for (const auto& group : Parts().Btns) {
    AddUIClickEvent(group->NormalBtn, [this] { m_choice = Choice::Claim; });
    AddUIClickEvent(group->ADBtn, [this] {
      if (Adverts::Check()) m_choice = Choice::Double;
    });
  }
  AddUIClickEvent(Parts().OpenBtn, [this] { m_isBoxTapped = true; });
}

void RewardWindow::OnShow() {
  m_choice = Choice::None;
  m_isBoxTapped = false;
  FindRewards();
  ShowTexts();
  DressBox();
  PlaceItems();
  ShowButtons(false);
  Parts().Fireworks.SetActive(true);
  PlaySound(int(Parts().OpenAudio));
  if (Parts().Btns.size() > 0) m_withoutPlay = home::HideHomeButtons();
  Run(Alive()).Start();
}

void RewardWindow::FindRewards() {
  RewardList rewards = m_data.RewardDataList;
  if (rewards.empty() && m_data.RewardId > 0) {
    rewards = RewardManager::Instance().GetRewardBundle(m_data.RewardId, m_data.RewardGroup, false);
    rewards = RewardCheckManager::CheckReward(rewards, m_data.removed);
  }
  SortRewards(rewards);
  m_items.clear();
  for (const RewardData& reward : rewards) Add(reward);
  if (!m_items.empty()) return;
  core::DebugView::Assert(engine::Format("RewardDataList is empty, rewardID:{0}", m_data.RewardId));
}

void RewardWindow::Add(const RewardData& reward) {
  if (!reward.GetBoostData()) return;
  const auto isSame = [&](const Item& item) { return item.reward.rewardId == reward.rewardId; };
  const auto same = std::ranges::find_if(m_items, isSame);
  Item& item = same != m_items.end() ? *same : m_items.emplace_back(Item{.reward = {reward.rewardId}});
  item.reward.rewardNum += reward.rewardNum;
  item.given.push_back(reward);
}

void RewardWindow::ShowTexts() {
  const UIViewReward& parts = Parts();
  if (m_data.BgColor && parts.BlackBack) parts.BlackBack->color = *m_data.BgColor;
  if (m_data.TitleStrId > 0 && parts.TitleText) parts.TitleText->SetString(m_data.TitleStrId);
  parts.ContentText.SetActive(m_data.ContentStrId > 0);
  if (m_data.ContentStrId > 0 && parts.ContentText) {
    parts.ContentText->SetString(
        engine::FormatText(config::GameTable::GetStr(m_data.ContentStrId), m_data.ContentValue));
  }
}

// Its pictures show all of the box, one over the other. Opened, the third takes the place of its lid.
void RewardWindow::DressBox() {
  constexpr Vec2 kWhole{420, 420};
  if (!Parts().Box || m_data.BoxLook.empty()) return;
  for (const auto& [part, picture] : {std::pair{"Body", "_body"}, {"Lid", "_lid"}, {"Inside", "_open"}}) {
    Node* node = Parts().Box->GetNode().Find(part);
    const auto sprite = assets::AssetManager::LoadSprite(m_data.BoxLook + picture);
    if (!node || !sprite) return;
    node->Get<engine::Image>()->sprite = sprite;
    engine::RectTransform::Of(*node)->SetSize(kWhole);
    engine::RectTransform::Of(*node)->SetAnchoredPosition({});
  }
}

void RewardWindow::PlaceItems() {
  if (!Parts().RewardRoot_trans) return;
  engine::RectTransform& root = *Parts().RewardRoot_trans;
  const float text = RoomOfText(Parts());
  m_places = PlaceRewards(m_items.size(), root.Size() - Vec2{0, text}, Parts().Arch, kLargestItem);
  for (Vec2& place : m_places.positions) place.y -= text / 2;
  const char* look = m_items.size() == 1 ? "GUIItemNumAlone" : "GUIItemNum";
  for (Item& item : m_items) {
    item.widget = CreateItem(look, &root.GetNode(), item.reward);
    if (!item.widget) continue;
    item.widget->GetNode().SetLocalScale(0);
    if (item.reward.GetItemType() == ItemType::UserBadge)
      item.widget->Count_txt->SetString(item.reward.GetBoostData()->NameId);
  }
}

void RewardWindow::ShowButtons(bool isShown) {
  const auto& groups = Parts().Btns;
  const bool isDoubleOffered = groups.size() > 1 && !m_data.RewardVideoFromStr.empty() &&
                               Adverts::IsOffered(m_data.RewardVideoFromStr);
  for (size_t i = 0; i < groups.size(); ++i) {
    const bool isThis = isShown && (i == 1) == isDoubleOffered;
    groups[i]->Root()->SetActive(isThis);
    if (!isThis) continue;
    groups[i]->Root()->SetLocalScale(0);
    engine::TweenScale(groups[i]->Root().Get(), 1, kPopTime).SetEase(Ease::OutBack);
  }
}

// ---------------------------------------------------------------- the run

Task<> RewardWindow::Run(CancelToken shown) {
  if (m_items.empty()) {
    co_await engine::NextFrame();
    co_return Destroy();
  }
  if (Parts().Box) co_await OpenBox(shown);
  co_await BringItems(shown);
  if (m_items.size() == 1) ShowAlone(Parts(), m_items[0].reward);
  m_choice = Choice::None;
  ShowButtons(Parts().ClaimsItself == 0);
  const double end = Parts().ClaimsItself > 0 ? engine::Time::Scaled() + Parts().ClaimsItself
                                              : std::numeric_limits<double>::max();
  auto isClaimed = [this, end] { return m_choice != Choice::None || engine::Time::Scaled() >= end; };
  co_await engine::Until(isClaimed);
  if (m_choice == Choice::Double) co_await WatchAdvert(shown);
  co_await OpenCardPacks(shown);
  if (m_data.ClickClaimBtnCallBack) m_data.ClickClaimBtnCallBack();
  PlaySound(int(Parts().ClaimAudio));
  IsClosing = true;
  m_withoutPlay = nullptr;  // boosters fly there
  SetRaycastEnable(false);
  if (Parts().Frame) engine::TweenFade(Parts().Frame.Get(), 0, kFadeTime);
  if (Parts().Box) engine::TweenFade(&Parts().Box->GetNode(), 0, kFadeTime);
  if (m_data.IsPlayRewardMoveEffect) co_await Fly(shown);
  Destroy();
}

// It jumps from where it was tapped to its place, and waits to be opened where the template says so.
Task<> RewardWindow::OpenBox(CancelToken) {
  Node& box = Parts().Box->GetNode();
  const Vec3 place = box.LocalPosition(), size = box.LocalScale();
  box.SetActive(true);
  if (m_data.BoxPos) {
    const Vec3 start = box.Parent()->ToLocal(*m_data.BoxPos);
    const Vec3 above{(start.x + place.x) / 2, std::max(start.y, place.y) + 250};
    PlaySound(kBoxJumpAudio);
    box.SetLocalPosition(start);
    box.SetLocalScale(size * 0.4f);
    engine::TweenScale(&box, size, kJumpTime).SetEase(Ease::OutQuad);
    const std::vector<Vec3> way{above, place};
    co_await engine::TweenPath(&box, way, kJumpTime).SetEase(Ease::InOutSine);
  } else {
    box.SetLocalScale(0);
    co_await engine::TweenScale(&box, size, kPopTime).SetEase(Ease::OutBack);
  }
  if (Parts().OpenBtn) {
    const double end = engine::Time::Scaled() + double(m_data.BoxTaps > 0 ? kOpensItself : kOpensAtOnce);
    auto isOpened = [this, end] { return m_isBoxTapped || engine::Time::Scaled() >= end; };
    co_await engine::Until(isOpened);
  }
  Parts().OpenBtn.SetActive(false);
  PlaySound(kBoxOpenAudio);
  if (Node* inside = box.Find("Inside"); inside && inside->Get<engine::Image>()->sprite) {
    inside->SetActive(true);
    box.Find("Lid")->SetActive(false);
  }
  Parts().Box->Play("ui_gift_open");
  co_await engine::Seconds(kBoxOpenTime);
}

// Out of the box and over their places, or just there.
Task<> RewardWindow::BringItems(CancelToken) {
  const UIViewReward& parts = Parts();
  for (size_t i = 0; i < m_items.size(); ++i) {
    if (!m_items[i].widget) continue;
    Node& node = m_items[i].widget->GetNode();
    const Vec3 end = m_places.positions[i];
    const float delay = kItemInterval * float(i), scale = m_places.scale;
    if (!parts.Box) {
      node.SetLocalPosition(end);
      engine::TweenScale(&node, scale, kPopTime).SetEase(Ease::OutBack).SetDelay(delay);
      continue;
    }
    const Vec3 start = node.Parent()->ToLocal(parts.Box->GetNode().Position());
    const Vec3 beyond{(end.x - start.x) * 0.2f, std::abs(end.y - start.y) * 0.2f};
    node.SetLocalPosition(start);
    engine::TweenScale(&node, scale, kItemTime / 3).SetDelay(delay);
    engine::TweenPath(&node, {end, end + beyond, end + beyond / 2}, kItemTime, engine::PathKind::Bezier)
        .SetEase(Ease::Linear)
        .SetDelay(delay);
  }
  co_await engine::Seconds(kItemInterval * float(m_items.size()) + (parts.Box ? kItemTime : kPopTime));
  for (size_t i = 0; i < m_items.size(); ++i) {
    if (!m_items[i].widget) continue;
    const bool isPlain = m_data.ShowRewardShownEff.empty();
    if (!isPlain || parts.ItemsShine != 0)
      m_items[i].widget->ShowShownEff(isPlain ? "PrizeGlow" : m_data.ShowRewardShownEff,
                                      m_data.EffectRootScale);
    m_items[i].widget->PlayHoverAni(i == 0, i + 1 == m_items.size());  // last: the effect moves them, too
  }
}

// Who has watched it has earned the other half, whatever has become of the page meanwhile.
Task<> RewardWindow::WatchAdvert(CancelToken) {
  struct Answer {
    bool isThere = false, isRewarded = false;
    RewardList more;
  };
  const auto answer = std::make_shared<Answer>();
  analytics::Report("DoubleReward_Button_Click", {{"where_from", m_data.RewardVideoFromStr}});
  Adverts::ShowToDouble(m_data.RewardVideoFromStr,
                        [answer, give = m_data.DoubleRewardSucceedCallBack](bool isRewarded) {
                          if (isRewarded && give) answer->more = give();
                          answer->isRewarded = isRewarded;
                          answer->isThere = true;
                        });
  auto isAnswered = [answer] { return answer->isThere; };
  co_await engine::Until(isAnswered);
  if (!answer->isRewarded) co_return;
  for (const RewardData& more : answer->more) Add(more);
  for (const Item& item : m_items) {
    const bool isMore = std::ranges::count(answer->more, item.reward.rewardId, &RewardData::rewardId) > 0;
    if (!item.widget || !isMore) continue;
    item.widget->PlayDoubleTextAni();
    if (item.reward.IsCoin())  // some may have come in place of a look
      item.widget->Count_txt->SetString(CountText(item.reward));
  }
  co_await engine::Seconds(kDoubleTime);
}

// They have a screen of their own, which the other items make room for.
Task<> RewardWindow::OpenCardPacks(CancelToken) {
  RewardList packs;
  for (const Item& item : m_items) {
    if (item.reward.IsCardPack()) packs.push_back(item.reward);
  }
  if (packs.empty()) co_return;
  Parts().RewardRoot_trans.SetActive(false);
  const auto areOpened = std::make_shared<bool>(false);
  cards::CollectCardsMgr::Instance().OpenPacks(0, [areOpened] { *areOpened = true; });
  auto isDone = [areOpened] { return *areOpened; };
  co_await engine::Until(isDone);
  for (Item& item : m_items) {
    if (item.widget && item.reward.IsCardPack()) item.widget->GetNode().SetActive(false);
  }
  Parts().RewardRoot_trans.SetActive(true);
}

// ---------------------------------------------------------------- landing

// The flights belong to themselves: they land whatever becomes of the window.
Task<> RewardWindow::Fly(CancelToken) {
  std::vector<OneRewardMoveData> flights;
  std::vector<engine::Ref<GUIItemNum>> widgets;
  for (Item& item : m_items) {
    if (item.reward.IsCardPack()) continue;
    const Node* node = item.widget ? &item.widget->GetNode() : nullptr;
    flights.push_back({.ItemId = item.reward.rewardId,
                       .ItemNum = item.reward.rewardNum,
                       .OriPos = node ? node->Position() : View()->GetNode().Position(),
                       .ItemScale = m_places.scale,
                       .parked = std::exchange(item.given, {})});
    widgets.push_back(item.widget);
  }
  const auto haveLanded = std::make_shared<bool>(false);
  FlyAll(std::move(flights), std::move(widgets), haveLanded).Start();
  auto isDone = [haveLanded] { return *haveLanded; };
  co_await engine::Until(isDone);
}

Task<> RewardWindow::FlyAll(std::vector<OneRewardMoveData> flights,
                            std::vector<engine::Ref<GUIItemNum>> widgets, std::shared_ptr<bool> haveLanded) {
  auto clear = [widgets = std::move(widgets)](size_t i) {
    if (!widgets[i]) return;
    const RewardData& reward = widgets[i]->GetData();
    // What was bought in a level: there is no counter that climbs.
    if (reward.IsCoin() && app::AppStateManager::Instance().IsGamePlayState())
      ShowCoinAdd(reward.rewardNum, widgets[i]->GetNode().Position());
    widgets[i]->GetNode().SetActive(false);
  };
  co_await RewardMoveManager::Instance().StartMoveOneByOne(std::move(flights), clear);
  *haveLanded = true;
}

// Whatever ended the window, nothing stays parked.
void RewardWindow::OnEnd() {
  m_withoutPlay = nullptr;
  for (Item& item : m_items) {
    if (item.widget) item.widget->Recycle();
    DelayRewardManager::Instance().Land(item.given);  // what hasn't flown
  }
  m_items.clear();
}

}  // namespace rewards
