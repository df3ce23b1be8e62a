/*
 * One coroutine, started when the page is shown, drives the whole scene: first the cards that were
 * handed over, then the waiting packs until none is left, after which the page destroys itself.
 * Taps move nothing by themselves. They raise a flag and note a time, and the waits of the
 * coroutine read these. Dealt cards stay in m_items from the moment they are laid out until they
 * are taken. A pack is opened in the data before its bag tears, so the motion shows a result that
 * already stands.
 */
#include "cards/ui/UICtrlCollectCardsOpenBag.h"

#include <algorithm>

#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/draw/Sheets.h"
#include "engine/loop/Time.h"
#include "engine/motion/Sequence.h"
#include "rewards/ui/RewardPlaces.h"
#include "ui/popups/BetweenLevels.h"

namespace cards {

using app::PlaySound;
using engine::CancelToken;
using engine::Ease;
using engine::Node;
using engine::Task;
using engine::Vec3;

namespace {

constexpr int kTapToOpen = 930341, kTapToGoOn = 930342;
constexpr int kPackIn = 654, kPackTorn = 656, kNewCard = 659, kDouble = 658, kToStar = 660, kIntoAlbum = 661,
              kStarArrives = 414;
constexpr int kRare = 4;       // stars
constexpr float kFast = 0.4f;  // from the second pack on
constexpr float kCardWidth = 300, kCardHeight = 400, kGap = 24;
constexpr float kRowGap = 60;  // what is new has a ribbon over its corner

int StarsOf(int cardId) { return config::GameTable::CollectCardTableAsset.Lookup(cardId)->StarLv; }

struct CardPlace {
  engine::Vec2 at;
  float scale = 1, slant = 0;  // degrees
};

// The first in the middle, the others slanted round it; many lie in rows of three.
std::vector<CardPlace> PlacesFor(size_t count) {
  constexpr float kLarge = 1.3f, kSmall = 0.84f, kSlant = 5, kAside = 344, kAbove = 380, kInLine = 452;
  // Indexed by the count less one, as the card in the middle isn't listed: five cards read entry
  // 4, which has four directions. Entry 1 is empty because two cards are placed by a rule of their
  // own.
  static const std::vector<engine::Vec2> kRound[] = {
      {},
      {},
      {{-1, 0}, {1, 0}},
      {{-1, 0.5f}, {1, 0.5f}, {0, -1}},
      {{-1, 1}, {1, 1}, {-1, -1}, {1, -1}},
      {{-1, 1}, {1, 1}, {-1, -1}, {0, -1}, {1, -1}},
      {{-1, 1}, {0, 1}, {1, 1}, {-1, -1}, {0, -1}, {1, -1}},
      {{-1, 1}, {1, 1}, {-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}},
      {{-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}}};
  // Two lie side by side at full size, 162 to the left and right of the middle, which leaves the
  // gap of 24 between them.
  if (count == 2) return {{{-(kCardWidth + kGap) / 2, 0}}, {{(kCardWidth + kGap) / 2, 0}}};
  std::vector<CardPlace> places;
  if (count > 0 && count <= std::size(kRound)) {
    places.push_back({{}, kLarge});
    // A card straight above or below needs more room than one at a corner: half of the large one
    // is 260 high and half of a small one 168, so 452 leaves 24 between them. The left side turns
    // by +5 degrees, the right by -5.
    for (const engine::Vec2 to : kRound[count - 1])
      places.push_back({{to.x * kAside, to.y * (to.x == 0 ? kInLine : kAbove)}, kSmall, -kSlant * to.x});
    return places;
  }
  constexpr size_t kInRow = 3;
  // Rounded up: ten cards make four rows. The last row holds one card, which is centred by its own
  // length and so lies at x = 0. No cards give no rows and an empty list.
  const size_t rows = (count + kInRow - 1) / kInRow;
  for (size_t i = 0; i < count; ++i) {
    const size_t row = i / kInRow, inRow = std::min(kInRow, count - row * kInRow);
    places.push_back({{(float(i % kInRow) - float(inRow - 1) / 2) * (kCardWidth + kGap) * kSmall,
                       (float(rows - 1) / 2 - float(row)) * (kCardHeight + kRowGap) * kSmall},
                      kSmall});
  }
  return places;
}

}  // namespace

void UICtrlCollectCardsOpenBag::RegisterEvent() {
  AddUIClickEvent(uiview->BackBtn, [this] { OnTap(); });
  AddUIClickEvent(uiview->ThanksBtn, [this] {
    // Hidden first, so that thanks are given once. The press then counts as a tap as well and
    // takes the cards.
    uiview->ThanksBtn.SetActive(false);
    analytics::Report("Team_CardReceive_Thanks_Click");
    if (m_data.thank) m_data.thank();
    OnTap();
  });
}

void UICtrlCollectCardsOpenBag::OnTap() {
  // Only the first tap since the flag was lowered sets the time. Further taps can't put off the
  // moment for which TurnUp waits.
  if (!std::exchange(m_isTapped, true)) m_tappedAt = engine::Time::Scaled();
}

void UICtrlCollectCardsOpenBag::OnShow() {
  using ui::BetweenLevels;
  if (IsOpenedByTap())
    BetweenLevels::OnShown(BetweenLevels::AtHome, BetweenLevels::New);  // it takes some taps
  Run(Alive()).Start();
}

void UICtrlCollectCardsOpenBag::OnEnd() {
  core::EventDispatcher::Notify(event::CollectCardsDataChanged);  // the album may lie below
  CollectCardsMgr::Instance().OfferPrizes();
}

Task<> UICtrlCollectCardsOpenBag::Run(CancelToken shown) {
  CollectCardsData& data = CollectCardsData::Instance();
  uiview->StarCounter.SetActive(false);
  uiview->ThanksBtn.SetActive(false);
  uiview->LeftTxt.SetActive(false);
  uiview->Title.SetActive(m_data.title > 0);
  if (m_data.title > 0) uiview->TitleTxt->SetString(m_data.title);
  if (!m_data.cards.empty()) {
    if (!m_data.givers.empty()) analytics::Report("Team_CardReceive_Show");
    co_await DealCards(m_data.cards, shown);
    ShowGivers();
    uiview->ThanksBtn.SetActive(bool(m_data.thank));
    co_await Tapped(kTapToGoOn, shown);
    uiview->ThanksBtn.SetActive(false);
    co_await TakeCards(shown);
    uiview->Title.SetActive(false);
  }
  // The tap that takes the cards of one opens the next, and fast: a season may bring twenty.
  for (m_pace = 1; const auto pack = data.GetPack(); m_pace = kFast) {
    ShowLeft(data.PackCount() - 1);
    co_await BringPack(pack->packID, pack->isXL, shown);
    // Later packs tear without a tap of their own.
    if (m_pace == 1) co_await Tapped(kTapToOpen, shown);
    // It may have been opened meanwhile, by a new season.
    std::vector<int> ids;
    if (data.packList.IndexOf(*pack) >= 0) ids = CollectCardsMgr::Instance().OpenPack(*pack);
    co_await Tear(shown);
    uiview->Title.SetActive(false);
    // The bag has torn all the same; there is just nothing to lay out or to wait for.
    if (ids.empty()) continue;
    co_await DealCards(std::move(ids), shown);
    co_await Tapped(kTapToGoOn, shown);
    co_await TakeCards(shown);
  }
  // With neither cards nor packs nothing above waits, and this could be reached while OnShow still
  // runs. A frame lies between that and the end of the page.
  co_await engine::NextFrame();
  Destroy();
}

void UICtrlCollectCardsOpenBag::ShowLeft(int packs) {
  constexpr int kMoreText = 960700;
  uiview->LeftTxt.SetActive(packs > 0);
  uiview->LeftTxt->SetStringFormat(kMoreText, packs);
}

// The same card may come from several.
void UICtrlCollectCardsOpenBag::ShowGivers() {
  // Needs m_items, so it comes after the dealing. Each giver found is struck off the list: if A
  // and B both gave card 5, the first card 5 shows A and the second shows B.
  for (const auto& item : m_items) {
    const auto giver = std::ranges::find(m_data.givers, item->CardId(), &OpenBagData::Giver::first);
    if (giver == m_data.givers.end()) continue;
    item->ShowGiver(giver->second);
    m_data.givers.erase(giver);
  }
}

Task<> UICtrlCollectCardsOpenBag::Tapped(int hint, CancelToken) {
  uiview->HintTxt.SetActive(true);
  uiview->HintTxt->SetString(hint);
  // Lowered before the wait, so that a tap which hurried the cards isn't taken for the answer, and
  // again after it, so that this answer doesn't cut the next pauses short.
  m_isTapped = false;
  co_await engine::Until([this] { return m_isTapped; });
  m_isTapped = false;
  uiview->HintTxt.SetActive(false);
}

Task<> UICtrlCollectCardsOpenBag::Pause(float seconds, CancelToken) {
  const double end = engine::Time::Scaled() + double(seconds * m_pace);
  // Once the flag is up, this and all later pauses end at once, until Tapped lowers it. Without a
  // tap the pace scales the time: 0.22 s becomes 0.088 s from the second pack on.
  const auto isOver = [this, end] { return m_isTapped || engine::Time::Scaled() >= end; };
  co_await engine::Until(isOver);
}

Task<> UICtrlCollectCardsOpenBag::BringPack(int level, bool isXL, CancelToken) {
  constexpr int kBiggerText = 22308;
  const auto part = [level](const char* name) {
    return assets::AssetManager::LoadSprite(engine::Format("ui_collectcards_pack_{0}_{1}", level, name));
  };
  uiview->PackTop->sprite = part("top");
  uiview->PackBody->sprite = part("body");
  Node& top = uiview->PackTop->GetNode();
  // The strip and the bag are the same nodes for every pack. Tear left the strip moved, turned and
  // faded out, so all three are set back before the bag slides in from the right.
  top.SetLocalPosition({});
  top.SetLocalAngle(0);
  engine::TweenFade(&top, 1, 0).Complete();
  uiview->XLTag.SetActive(isXL);
  if (isXL) uiview->Title.SetActive(true), uiview->TitleTxt->SetString(kBiggerText);
  Node& pack = *uiview->Pack;
  pack.SetActive(true);
  pack.SetLocalScale(1);
  pack.SetLocalPosition({1200, 0});
  PlaySound(kPackIn);
  co_await engine::TweenMove(&pack, Vec3{}, 0.45f * m_pace).SetEase(Ease::OutBack);
}

// The strip flies off, and the bag falls behind the cards.
Task<> UICtrlCollectCardsOpenBag::Tear(CancelToken) {
  Node& pack = *uiview->Pack;
  Node& top = uiview->PackTop->GetNode();
  PlaySound(kPackTorn);
  co_await engine::TweenScale(&pack, {1.08f, 0.94f, 1}, 0.1f);
  // These three aren't awaited: the strip flies while the bag springs back.
  engine::TweenMove(&top, {260, 420}, 0.4f).SetEase(Ease::OutQuad);
  engine::TweenTurn(&top, -70, 0.4f);
  engine::TweenFade(&top, 0, 0.4f);
  co_await engine::TweenScale(&pack, 1.04f, 0.14f).SetEase(Ease::OutBack);
  // Not awaited either, so the cards are dealt while the bag still falls.
  engine::TweenMove(&pack, {0, -1900}, 0.45f).SetEase(Ease::InBack);
}

// Face down, the best one first.
void UICtrlCollectCardsOpenBag::LayOut(std::vector<int> ids) {
  const auto worth = [](int id) {
    const auto* card = config::GameTable::CollectCardTableAsset.Lookup(id);
    // Sorted upwards, and false comes before true: a diamond card with 3 stars goes before another
    // card with 5, and among the rest more stars come first. Equal cards keep their order.
    // DealCards relies on the best one being in front.
    return std::pair(!CollectCardConfigExtend::IsDiamondCard(*card), -card->StarLv);
  };
  std::ranges::stable_sort(ids, {}, worth);
  const std::vector<CardPlace> places = PlacesFor(ids.size());
  for (size_t i = 0; i < ids.size(); ++i) {
    auto* item = ui::GUIManager::Instance().AddUIItem<UICtrlCollectCardsCardItem>(uiview->CardRoot.Get());
    // The places belong to the index, so a card that can't be made leaves a hole and moves no
    // other.
    if (!item) continue;
    item->InitData(ids[i]);
    item->NumberRootGo.SetActive(false);
    if (const auto first = std::ranges::find(m_data.firsts, ids[i]); first != m_data.firsts.end()) {
      item->ShowAsNew();
      // Struck off once used: with cards 7 and 7 and a single 7 among the firsts, only one of them
      // is shown as new.
      m_data.firsts.erase(first);
    }
    item->TurnDown();
    Node& card = item->GetNode();
    const float delay = 0.05f * float(i);
    card.SetLocalPosition({});
    card.SetLocalScale(0);
    card.SetLocalAngle(places[i].slant);
    engine::TweenScale(&card, places[i].scale, 0.3f).SetDelay(delay);
    engine::TweenMove(&card, {places[i].at.x, places[i].at.y}, 0.35f).SetEase(Ease::OutBack).SetDelay(delay);
    m_items.push_back(item);
  }
}

// It lies face down until its picture is there; whoever taps waits but a moment for all of them.
Task<> UICtrlCollectCardsOpenBag::TurnUp(UICtrlCollectCardsCardItem& item, CancelToken shown) {
  constexpr float kLongestWait = 8, kTapped = 0.6f;
  const auto isTime = [this, &card = item.GetNode()] {
    return engine::AreSheetsHere(card) || (m_isTapped && engine::Time::Scaled() >= m_tappedAt + kTapped);
  };
  // A tap shortens the wait to 0.6 s after m_tappedAt, which DealCards sets anew when the turning
  // begins. Without pictures or a tap it ends after 8 s.
  co_await engine::Until(isTime, kLongestWait);
  PlaySound(item.IsRepeatCard() ? kDouble : kNewCard);
  // Not awaited; the pause of the caller sets the distance between two cards.
  item.TurnOver(shown).Start();
}

Task<> UICtrlCollectCardsOpenBag::DealCards(std::vector<int> ids, CancelToken shown) {
  LayOut(ids);
  // Ten cards take 0.8 s to land and get 0.95 s here. At the fast pace this is 0.38 s, so some may
  // still be on their way.
  co_await Pause(0.45f + 0.05f * float(ids.size()), shown);
  engine::AreSheetsHere(*uiview->CardRoot);  // all are asked for at once
  m_tappedAt = engine::Time::Scaled();       // the tap may be that which took the cards before
  for (const auto& item : m_items)
    engine::KillTweens(&item->GetNode(), true);  // who taps may be quicker than they
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::CardPackFlipOut);
  // A copy, since the rare card is taken out of it for the order of turning, while ShowGivers and
  // TakeCards still need them all in m_items.
  Items items = m_items;
  // A rare one waits until the others lie open, and shines.
  const float size = items.empty() ? 1 : items.front()->GetNode().LocalScale().x;
  engine::Ref<UICtrlCollectCardsCardItem> rare;
  // A single card has no others to wait for. Looking at the front is enough to find the one that
  // LayOut ranked best.
  if (items.size() > 1 && StarsOf(items.front()->CardId()) >= kRare) {
    rare = items.front();
    items.erase(items.begin());
  }
  if (rare) {
    Node& card = rare->GetNode();
    card.SetAsLastSibling();
    uiview->Shine->SetLocalPosition(card.LocalPosition());
    engine::TweenScale(&card, size * 1.15f, 0.4f).SetEase(Ease::OutBack);
  }
  uiview->Shine.SetActive(bool(rare));
  for (const auto& item : items) {
    co_await TurnUp(*item, shown);
    co_await Pause(0.22f, shown);
  }
  if (rare) {
    co_await Pause(0.25f, shown);
    co_await TurnUp(*rare, shown);
    co_await Pause(0.22f, shown);
  }
  // A plain wait that no tap shortens, so the card turned last is seen before the next tap can
  // take it.
  co_await engine::Seconds(0.3f);
  uiview->Shine.SetActive(false);
  if (rare) engine::TweenScale(&rare->GetNode(), size, 0.25f);
}

// Doubles turn into stars, which are counted one by one. New cards go into the album.
Task<> UICtrlCollectCardsOpenBag::TakeCards(CancelToken shown) {
  const Items items = std::exchange(m_items, {});
  // The total already holds the stars of these doubles. They are taken off for display and added
  // again as each arrives: with 120 stars and doubles of 2 and 3, the counter shows 115, 117 and
  // 120.
  int stars = CollectCardsData::Instance().curStarNum;
  bool hasDoubles = false;
  for (const auto& item : items) {
    if (!item->IsRepeatCard()) continue;
    hasDoubles = true;
    stars -= StarsOf(item->CardId());
  }
  if (hasDoubles) {
    uiview->StarCounter.SetActive(true);
    uiview->StarNumTxt->SetString(core::Utility::Number2Thousand(stars));
    for (const auto& item : items) {
      if (item->IsRepeatCard()) item->BecomeStar();
    }
    PlaySound(kToStar);
    co_await Pause(0.35f, shown);
  }
  if (std::ranges::any_of(items, [](const auto& item) { return !item->IsRepeatCard(); }))
    PlaySound(kIntoAlbum);
  for (const auto& item : items) {
    Node* node = &item->GetNode();
    if (!item->IsRepeatCard()) {
      // New cards leave without being awaited, while each double holds up the loop until its star
      // has landed.
      engine::TweenMove(node, {430, -1100}, 0.45f * m_pace).SetEase(Ease::InBack);
      engine::TweenScale(node, 0.3f, 0.45f * m_pace);
      continue;
    }
    engine::TweenScale(node, 0.4f, 0.4f);
    co_await engine::TweenMoveWorld(node, uiview->StarIcon->Position(), 0.3f).SetEase(Ease::InQuad);
    node->SetActive(false);
    stars += StarsOf(item->CardId());
    uiview->StarNumTxt->SetString(core::Utility::Number2Thousand(stars));
    PlaySound(kStarArrives);
  }
  // Slightly longer than the 0.45 s flight of a new card at the same pace, so that the last one is
  // gone before it is recycled.
  co_await engine::Seconds(0.5f * m_pace);
  for (const auto& item : items) {
    if (item) item->Recycle();
  }
  uiview->StarCounter.SetActive(false);
}

}  // namespace cards
