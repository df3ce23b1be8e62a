/*
 * Shows one step of a guide: a dark page with holes over what the step is about, and a text beside
 * them, or else a card. OnShow first switches the parts on or off, then fills in the card or the
 * text. ShowText gathers the places, cuts the holes and hands the frame around them to PointAt,
 * which sets the text and the hand. The window doesn't choose what comes next: its buttons tell
 * NewbieGuideManager, and Finish closes it once the step is done.
 */
#include "level/guides/UICtrlNewGuide.h"

#include <algorithm>

#include "board/map/TiledMap.h"
#include "board/moves/MatchTipsManager.h"
#include "config/tables/IconTable.h"
#include "core/utils/Objects.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/LevelManager.h"
#include "level/windows/LevelReport.h"
#include "level/windows/screen/BoardPlaces.h"
#include "level/windows/screen/UICtrlGame.h"
#include "ui/core/SecondTap.h"
#include "ui/popups/PlaceIn.h"

namespace level {
namespace {

using board::Tiled;
using engine::Rect;
using engine::Vec2;

constexpr float kTapsCount = 0.5f;  // seconds after which a tap is meant for the guide
constexpr float kAroundPanel = 20;  // that stays light
constexpr float kFromShown = 50, kFromEdge = 24, kHand = 150;  // of the text
constexpr float kTapAny = 130;                                 // the text stands above it

void Report(const char* event, const NewbieGuideData& step) {
  // The last digit of the ID is the step's number: 9000032 is reported as 2.
  ReportLevel(event, {"game_current_level", "level_difficulty", "game_guide_step"},
              {{"game_guide_step", std::to_string(step.ID % 10)}});
}

// Whether a tap anywhere ends the step. DoubleClick isn't one of these, since its tap is meant for
// a piece on the board.
bool IsByTap(ResponseType type) {
  return type != ResponseType::ResponseArea && type != ResponseType::DoubleClick;
}

}  // namespace

void UICtrlNewGuide::RegisterEvent() {
  AddUIClickEvent(uiview->SkipBtn_Btn, [this] {
    // Reported before the manager is told, as that may close this window, and m_data goes with it.
    Report("game_guide_skip", m_data);
    ui::KeepSecondTap();
    NewbieGuideManager::Instance().OnSkip();
  });
  AddUIClickEvent(uiview->ContinueBtn, [] { NewbieGuideManager::Instance().OnStepDone(); });
}

// Holes, text and hand are set from places measured on the page, so all are measured again. A card
// uses none of them.
void UICtrlNewGuide::OnNewScreen() {
  if (!m_data.IsFullGuide()) ShowText();
}

void UICtrlNewGuide::Finish() {
  if (const auto* window = UICtrl()) Report("game_guide_finish", window->m_data);
  CloseUI();
}

// Skips any step, even one done by a tap, for which OnShow hides the skip button.
bool UICtrlNewGuide::AndroidBackPressed() {
  Report("game_guide_skip", m_data);
  NewbieGuideManager::Instance().OnSkip();
  return true;
}

void UICtrlNewGuide::OnShow() {
  Report("game_guide_show", m_data);
  // A card is done by a tap whatever its responseType is: even with ResponseArea it has closed
  // holes, no hand and no skip button.
  const bool isByTap = IsByTap(m_data.responseType) || m_data.IsFullGuide();
  uiview->BackPanel_Rect->areHolesOpen = !isByTap;
  // Off at first, or a tap meant for the board would end the step before it is read. The timer
  // brings both back if the step is done by a tap.
  uiview->ContinueBtn.SetActive(false);
  uiview->TapAny_obj.SetActive(false);
  RegisterTimer(kTapsCount, [this, isByTap] {
    uiview->ContinueBtn.SetActive(isByTap);
    uiview->TapAny_obj.SetActive(isByTap);
    LevelManager::Instance().Map().Tips().Stop();  // one hint at a time
  });
  uiview->SkipBtn_Btn.SetActive(!isByTap);
  uiview->FullScreenGuide_obj.SetActive(m_data.IsFullGuide());
  uiview->TextGroup_rectTrans.SetActive(!m_data.IsFullGuide());
  // Must come before ShowText: PointAt asks whether the hand is active to find out how much room
  // it takes.
  uiview->MonsterHand_Obj.SetActive(!isByTap);
  m_data.IsFullGuide() ? ShowCard() : ShowText();
  ShowDirections();
}

void UICtrlNewGuide::ShowCard() {
  uiview->FullScreenGuideTitle_text->SetString(m_data.FullScreenGuideTitle);
  uiview->FullScreenGuideDesc_text->SetString(m_data.FullScreenGuideDesc);
  core::Utils::SetSprite(uiview->UnlockedImg,
                         config::GameTable::IconTableAsset.GetIcon(m_data.FullScreenGuideIcon));
}

void UICtrlNewGuide::ShowText() {
  uiview->ContentText->SetString(m_data.TextContentId);
  // The new string can change the height of the text group, which PointAt reads, so the layout has
  // to be settled first.
  engine::Layout::Settle();
  const std::vector<Rect> places = ShownPlaces();
  uiview->BackPanel_Rect->SetHoles(places);
  uiview->BackPanel_Rect->CloseIn();
  // A step about cells starts from the whole board, so that the text keeps clear of all of it and
  // not just of the lit cells.
  Rect shown = m_data.HandleBoxPosLst.empty() ? Rect() : PlaceOfBoard(*uiview);  // no piece is covered
  for (const Rect& place : places) shown = engine::Around(shown, place);
  PointAt(shown);
}

// The text stands above or below what is shown, where there is more room: above that is up to moves and targets. Below, it
// fits where the boosters were, however high the board is.
void UICtrlNewGuide::PointAt(const Rect& shown) {
  const Rect page = engine::RectTransform::Of(uiview->GetNode())->LocalRect();
  const UICtrlGame* screen = UICtrlGame::UICtrl();
  // Without the level's screen a strip of no height at the top of the page stands in, and the room
  // above reaches up to the page's edge.
  const Rect head = screen && screen->View()->TopFather_obj ? PlaceIn(*uiview, *screen->View()->TopFather_obj)
                                                            : Rect(page.x, page.Top(), page.width, 0);
  const bool hasHand = uiview->MonsterHand_Obj->GetNode().IsActive();
  // The hand hangs below its cell, so its lower end counts: the lower of the two cells, less half
  // of 150. Without a hand this is shown.y, and the minimum below changes nothing.
  const float hand =
      hasHand ? std::min(PlaceOf(m_data.HandOriPos).y, PlaceOf(m_data.HandTarPos).y) - kHand / 2 : shown.y;
  // The lowest point that the text may reach. With the page's bottom at -960 that is -936 beside a
  // hand, and -806 where the line about tapping needs its 130.
  const float bottom = std::min(shown.y, hand), edge = page.y + kFromEdge + (hasHand ? 0 : kTapAny);
  const float half = uiview->TextGroup_rectTrans->Size().y / 2, above = head.y - shown.Top();
  // Above needs more room than there is below, and enough for the text with 50 on both sides: a
  // text 200 high needs more than 300.
  const bool isAbove = above > bottom - edge && above > 2 * (half + kFromShown);
  // Below, the edge wins over the distance. With half = 100 and edge = -806, a bottom of -500
  // gives -650, but one of -600 gives -706 instead of -750, and the text moves closer to what is
  // shown.
  const float beside =
      isAbove ? shown.Top() + half + kFromShown : std::max(bottom - half - kFromShown, edge + half);
  const float y = m_data.BackgroundY != 0 ? m_data.BackgroundY : beside;
  uiview->TextGroup_rectTrans->GetNode().SetLocalPosition({0, y, 0});

  if (m_data.responseType == ResponseType::ResponseArea) {
    uiview->MonsterHand_Obj->Drag(PlaceOf(m_data.HandOriPos).Center(), PlaceOf(m_data.HandTarPos).Center());
  } else if (m_data.responseType == ResponseType::DoubleClick) {
    uiview->MonsterHand_Obj->Tap(PlaceOf(m_data.HandOriPos).Center());
  }
}

// Where the pieces go, again and again.
void UICtrlNewGuide::ShowDirections() {
  constexpr float kAgain = 3.5f;
  if (m_data.responseType != ResponseType::MoveDirection) return;
  LevelManager::Instance().Map().PlayMoveDirectionTipsAnimation();
  // Each run orders the next one, so the animation comes again every 3.5 seconds.
  RegisterTimer(kAgain, [this] { ShowDirections(); });
}

// ---------------------------------------------------------------- places

Rect UICtrlNewGuide::PlaceOf(Vec2 cell) const {
  // A cell without a tile gives an empty Rect.
  const Tiled* tiled = LevelManager::Instance().Map().GetTiled(int(cell.x), int(cell.y));
  return tiled ? level::PlaceOf(*tiled, *uiview) : Rect();
}

std::vector<Rect> UICtrlNewGuide::ShownPlaces() const {
  std::vector<Rect> places;
  const UICtrlGame* screen = UICtrlGame::UICtrl();
  // Adds a panel with 20 more on each side: 100 by 60 becomes 140 by 100. A panel that the screen
  // doesn't have is left out.
  const auto addPanel = [&](const engine::Node* panel) {
    const auto* rectangle = panel ? engine::RectTransform::Of(*panel) : nullptr;
    if (!rectangle) return;
    const Rect place = PlaceIn(*uiview, *rectangle);
    places.push_back({place.x - kAroundPanel, place.y - kAroundPanel, place.width + 2 * kAroundPanel,
                      place.height + 2 * kAroundPanel});
  };
  if (screen && m_data.responseType == ResponseType::TargetCollect) {
    addPanel(screen->View()->TargetWell ? &screen->View()->TargetWell->GetNode() : nullptr);
  }
  if (screen && m_data.responseType == ResponseType::RemainSteps) {
    addPanel(screen->View()->LimitRoot_trans.Get());
  }
  if (m_data.responseType == ResponseType::MoveDirection) places.push_back(PlaceOfBoard(*uiview));
  // Cells side by side make one place.
  for (Vec2 cell : m_data.HandleBoxPosLst) {
    const Rect place = PlaceOf(cell);
    // Only the last place is looked at, so cells of a row join when they are listed one after
    // another from left to right. Two cells 100 wide, at 0 and 100, make one place 200 wide; in
    // the other order they stay two.
    if (!places.empty() && places.back().y == place.y && std::abs(places.back().Right() - place.x) < 1) {
      places.back().width = place.Right() - places.back().x;
    } else {
      places.push_back(place);
    }
  }
  return places;
}

}  // namespace level
