#include "rewards/ui/PrizeBox.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "config/GameTable.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/flight/SimpleRewardManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ItemNumbers.h"
#include "rewards/ui/RewardPlaces.h"
#include "rewards/ui/RewardTips.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace rewards {
namespace {

constexpr const char* kFallbackLook = "gold";  // of a box whose own is not on the phone
constexpr int kOpenAudio = 573;
constexpr float kOpenTime = 0.35f;       // until the prizes come out
constexpr engine::Vec2 kArea{620, 260};  // over the box, for the prizes

std::shared_ptr<const engine::Sprite> PartOf(const std::string& look, const char* part) {
  const auto sprite = assets::AssetManager::LoadSprite(PrizeBox::PicturesOf(look) + part);
  return sprite || look == kFallbackLook ? sprite : PartOf(kFallbackLook, part);
}

}  // namespace

std::string PrizeBox::LookOf(int boxIconId) {
  constexpr int kNone = 420, kWood = 421, kSilver = 422;
  if (boxIconId == 0 || boxIconId == kNone) return {};
  return boxIconId == kWood ? "wood" : boxIconId == kSilver ? "silver" : "gold";
}

std::string PrizeBox::LookOfStage(int stage) { return stage <= 1 ? "wood" : stage == 2 ? "silver" : "gold"; }

std::string PrizeBox::LookOfPlace(int place) {
  constexpr const char* kTops[] = {"gold", "silver", "green"};
  return place >= 1 && place <= int(std::size(kTops)) ? kTops[place - 1] : "wood";
}

std::string PrizeBox::PicturesOf(const std::string& look) { return "prize_box_" + look; }

std::string PrizeBox::PicturesOfGift(std::string_view promised) {
  if (promised == "race_box_1") return PicturesOf("gift_green");
  if (promised == "race_box_2") return PicturesOf("gift_blue");
  if (promised == "race_box_4") return PicturesOf("gift_purple");
  return "";
}

void PrizeBox::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(BoxBtn, [this] { OnTap(); });
  if (m_data.bundleId > 0 || !m_data.rewards.empty()) Set(std::move(m_data));
}

// They lie close together, as in a box; a template that says how they lie has room for all.
float PrizeBox::ScaleOfItems() const {
  constexpr float kTogether = 1.44f;  // as wide as so many
  if (!m_data.look.empty()) return 1;
  const size_t count = m_data.rewards.empty()
                           ? RewardManager::Instance().GetRewardBundle(m_data.bundleId).size()
                           : m_data.rewards.size();
  return count < 2 || Rewards->GetNode().Get<ItemNumbers>() ? 1 : kTogether / float(count);
}

void PrizeBox::Set(PrizeBoxData data) {
  m_data = std::move(data);
  if (!Box && !Rewards) return;  // it was never in view: its parts come then
  const bool hasLook = !m_data.look.empty();
  Box.SetActive(hasLook);
  Rewards.SetActive(!hasLook);
  // A tap anywhere tells what is inside.
  Rewards->Config({.ItemSpacing = 0,
                   .ItemAdjustScale = ScaleOfItems(),
                   .ShowPlusTag = false,
                   .ShowCardPackTipBtn = false});
  if (hasLook) {
    Body->sprite = PartOf(m_data.look, "_body");
    Lid->sprite = PartOf(m_data.look, "_lid");
    Inside->sprite = PartOf(m_data.look, "_open");
  } else if (m_data.rewards.empty()) {
    Rewards->Show(m_data.bundleId);
  } else {
    Rewards->Show(m_data.rewards);
  }
  SetState(m_data.state);
}

void PrizeBox::SetState(PrizeBoxState state) {
  m_data.state = state;
  const bool isOpen = state == PrizeBoxState::Open;
  Box->Stop();
  Lid.SetActive(!isOpen);
  Inside.SetActive(isOpen);
  Tick.SetActive(isOpen);
  Glow.SetActive(state == PrizeBoxState::Ready);
  if (state == PrizeBoxState::Ready) Box->Play("prize_box_ready");
}

void PrizeBox::OnTap() {
  if (m_data.state == PrizeBoxState::Ready && m_data.onTaken) return m_data.onTaken();
  if (m_data.state == PrizeBoxState::Open) {
    if (m_data.openText > 0) ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(m_data.openText));
    return;
  }
  if (!m_data.rewards.empty()) return ShowRewardTips(m_data.rewards, GetNode(), ui::EArrowDirection::Down);
  std::vector<int> bundles = m_data.alsoInside;
  bundles.insert(bundles.begin(), m_data.bundleId);
  ShowBundleTips(bundles, GetNode(), ui::EArrowDirection::Down, m_data.says ? m_data.says() : "");
}

// As far to the side as the screen lets them be seen.
void PrizeBox::PlaceAbove(std::vector<SimpleReward>& items) const {
  engine::Node& screen = *RewardMoveManager::MoveCanvas();
  const float room = std::max(0.0f, (engine::RectTransform::Ensure(screen).Size().x - kArea.x) / 2);
  const engine::Vec3 box = screen.ToLocal(GetNode().Position());
  const RewardPlaces places = PlaceRewards(items.size(), kArea);
  for (size_t i = 0; i < items.size(); ++i) {
    const engine::Vec2 place = places.positions[i];
    items[i].position =
        screen.ToWorld({std::clamp(box.x, -room, room) + place.x, box.y + kArea.y + place.y, 0});
    items[i].scale = places.scale;
  }
}

// They follow what has come out beside them. Who has left the page by then sees them at home.
static engine::Task<> OpenPacks(std::function<bool()> isTheirTurn, std::function<bool()> isPageLeft,
                                std::function<void()> then) {
  const auto isKnown = [&] { return isTheirTurn() || isPageLeft(); };
  co_await engine::Until(isKnown);
  cards::CollectCardsMgr& album = cards::CollectCardsMgr::Instance();
  isPageLeft() ? album.OpenPacksAtHome() : album.OpenPacks(0, std::move(then));
}

// Once the lid is up, also before the eyes of who leaves at that moment.
static engine::Task<> ComeOut(SimpleRewardGroup shown) {
  co_await engine::Seconds(kOpenTime);
  if (shown.items.empty()) co_return shown.ended();
  SimpleRewardManager::Instance().PlayRewardEff(std::move(shown));
}

engine::Task<> PrizeBox::OpenWith(RewardList given, engine::CancelToken page) {
  DelayRewardManager::Instance().Land(given);  // whatever becomes of the page
  app::AudiosManager::Instance().PlayOneShot(kOpenAudio);
  SetState(PrizeBoxState::Open);
  Box->Play("prize_box_open");
  const auto haveGone = std::make_shared<bool>(false), areOpened = std::make_shared<bool>(true);
  const auto areSeen = [haveGone] { return *haveGone; };
  const auto areAllSeen = [haveGone, areOpened] { return *haveGone && *areOpened; };
  if (std::ranges::any_of(given, &RewardData::IsCardPack)) {
    *areOpened = false;
    const auto isLeft = [page, box = engine::Ref(this)] { return page.IsCancelled() || !box; };
    OpenPacks(areSeen, isLeft, [areOpened] { *areOpened = true; }).Start();
  }
  SimpleRewardGroup shown;
  for (const RewardData& reward : given)
    if (!reward.IsCardPack()) shown.items.push_back({reward});
  PlaceAbove(shown.items);
  shown.ended = [haveGone] { *haveGone = true; };
  ComeOut(std::move(shown)).Start();
  co_await engine::Until(areAllSeen);
}

}  // namespace rewards
