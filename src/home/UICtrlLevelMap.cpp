#include "home/UICtrlLevelMap.h"

#include <cmath>

#include "app/LevelEntry.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/content/Template.h"
#include "engine/ui/Image.h"
#include "level/windows/LevelPopups.h"
#include "player/User.h"

namespace home {
namespace {

using engine::Node;
using engine::RectTransform;
using engine::Ref;
using engine::Vec2;

constexpr int kLevelText = 10131;  // "Level {0}"
constexpr int kAllWonText = 10087;
constexpr float kFirstHeight = 560, kStep = 205, kWidth = 300, kRoomAbove = 900;
constexpr float kStones[] = {0.41f, 0.59f};  // on the way from one level to the next

// The way winds to and fro on its way up; `place` counts levels from 0.
Vec2 PlaceOnWay(float place) { return {std::sin(place * 0.9f) * kWidth, kFirstHeight + place * kStep}; }

bool IsPassAllLevel() { return player::User::Instance().MaxLevel > app::LevelCount(); }

void Place(Node& node, Vec2 position) { RectTransform::Ensure(node).SetAnchoredPosition(position); }

}  // namespace

void UICtrlLevelMap::InitCtrl() {
  AddUIClickEvent(uiview->PlayBtn, [this] { OnPlay(); });
  if (!uiview->LevelSpot || !uiview->Content) return;  // a plain window has only the button
  Node& content = *uiview->Content.Get();
  Node& stone = *uiview->PathStone.Get();
  Node& spot = *uiview->LevelSpot.Get();
  const int levels = app::LevelCount();
  for (int i = 0; i + 1 < levels; ++i) {
    for (float part : kStones) {
      Node* copy = engine::CopyNode(stone, &content);
      Place(*copy, PlaceOnWay(float(i) + part));
      copy->SetActive(true);
    }
  }
  for (int i = 0; i < levels; ++i) {
    Node* copy = engine::CopyNode(spot, &content);
    Place(*copy, PlaceOnWay(float(i)));
    copy->SetActive(true);
    m_spots.push_back(copy);
    AddUIClickEvent(Ref<ui::GUIButton>(copy->Get<ui::GUIButton>()), ui::On<&UICtrlLevelMap::OnPlay>(this));
  }
  uiview->Player->SetAsLastSibling();
  RectTransform::Ensure(content).SetHeight(PlaceOnWay(float(levels)).y + kRoomAbove);
}

void UICtrlLevelMap::OnShow() {
  const player::User& user = player::User::Instance();
  const int levels = int(m_spots.size());
  const int next = std::min(user.MaxLevel.Get(), std::max(levels, 1));
  uiview->LevelText->SetString(
      IsPassAllLevel() ? config::GameTable::GetStr(kAllWonText)
                       : engine::FormatText(config::GameTable::GetStr(kLevelText), user.MaxLevel.Get()));
  for (int i = 0; i < levels; ++i) {
    if (!m_spots[size_t(i)]) continue;
    Node& spot = *m_spots[size_t(i)];
    const bool isWon = i + 1 < user.MaxLevel, isOpen = i + 1 <= user.MaxLevel;
    spot.Find("Won")->SetActive(isWon);
    spot.Find("Next")->SetActive(!isWon && isOpen);
    spot.Find("Closed")->SetActive(!isOpen);
    spot.Get<ui::GUIButton>()->interactable = isOpen && !isWon;
    spot.Find("Label")->Get<ui::SimpleTextMeshPro>()->SetString(std::to_string(i + 1));
  }
  if (levels == 0) return;
  const Vec2 place = PlaceOnWay(float(next - 1));
  Place(*uiview->Player.Get(), place + Vec2{0, 128});

  // The next level comes to lie a little below the middle of the screen.
  engine::Layout::Settle();
  const float view = uiview->Map->ViewRect().Size().y;
  const float content = RectTransform::Ensure(*uiview->Content.Get()).Size().y;
  const float scroll = content > view ? (place.y - view * 0.45f) / (content - view) : 0;
  uiview->Map->StopMovement();
  uiview->Map->SetNormalizedPosition({0, engine::Clamp01(scroll)});
}

void UICtrlLevelMap::OnPlay() {
  if (!IsPassAllLevel()) level::OpenLevelStart(player::User::Instance().MaxLevel);
}

}  // namespace home
