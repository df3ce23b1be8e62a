/*
 * Dresses the card of one player. SetPlayer stores player and look, switches the parts of the card
 * to match, gives back the heads of the call before and opens new ones: one for a whole card, two
 * for a broken one. RefreshScore can be called alone afterwards, as it reads the stored player and
 * stage.
 */
#include "events/championsclash/UIItemChampionsClashPlayer.h"

#include "core/utils/Objects.h"
#include "core/utils/Texts.h"

namespace events {

// Until it is given back.
static void ShowInGray(home::UIItemCommonHead& head) {
  // Made at the first use and shared by all grayed images from then on.
  static const auto s_gray = std::make_shared<const engine::Material>("Gray");
  for (auto* image : head.GetNode().AllInChildren<engine::Image>(true)) image->material = s_gray;
}

void UIItemChampionsClashPlayer::GiveHeadsBack(float delay) {
  // The list is emptied before the first head goes back, so a second call finds none to recycle
  // again.
  for (const auto& head : std::exchange(m_heads, {})) {
    if (head) head->Recycle(delay);
  }
}

void UIItemChampionsClashPlayer::SetPlayer(const ChampionsClashPlayer& player, Look look) {
  m_player = player;
  m_look = look;
  Booth.SetActive(look.isNamed);
  core::Utils::SetSprite(Booth, look.isBroken         ? "clash_booth_lost"
                                : !look.isHighlighted ? "clash_booth"
                                : player.IsSelf()     ? "clash_booth_self"
                                                      : "clash_booth_rival");
  // The two effects mark a highlighted player on a card without a name; a named one shows it by
  // the sprite of its booth.
  SelfEffectObj.SetActive(look.isHighlighted && !look.isNamed && player.IsSelf());
  OtherEffectObj.SetActive(look.isHighlighted && !look.isNamed && !player.IsSelf());
  Whole.SetActive(!look.isBroken);
  Broken.SetActive(look.isBroken);
  ScoreObj.SetActive(look.stage > 0);
  Name.SetActive(look.isNamed);
  SetLocked(look.isLocked);
  GiveHeadsBack(0);
  if (look.isBroken) {
    ShowHead(BrokenTopRoot.Get());
    ShowHead(BrokenBotRoot.Get());
  } else {
    ShowHead(HeadRoot.Get());
  }
  const social::PlayerLeaderboardCellData looks = player.Looks();
  if (NameItem) {
    NameItem->SetStyleId(looks.name_style_id)
        .SetAlignment(engine::TextAlign::Center)
        .SetName(looks.user_name);
  }
  RefreshScore();
}

void UIItemChampionsClashPlayer::ShowHead(engine::Node* root) {
  home::UIItemCommonHead* head = root ? home::UIItemCommonHead::OpenUI(root) : nullptr;
  if (!head) return;
  m_heads.emplace_back(head);
  head->SetBtnActiveState(false);
  if (m_player.IsSelf()) {
    head->SetIsSelf(true);
  } else {
    head->SetupPlayerHead(m_player.Looks());
  }
  if (m_look.isBroken) ShowInGray(*head);
}

void UIItemChampionsClashPlayer::RefreshScore() {
  // Stage 0 means that no score is shown, so there is none to ask for.
  if (m_look.stage > 0 && ScoreText) {
    ScoreText->SetString(core::Utility::Number2Thousand(m_player.GetScore(m_look.stage)));
  }
}

void UIItemChampionsClashPlayer::Recycle(float delay) {
  GiveHeadsBack(delay);
  m_player = {};
  UIItemBase::Recycle(delay);
}

}  // namespace events
