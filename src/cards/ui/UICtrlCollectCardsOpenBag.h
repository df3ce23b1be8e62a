#pragma once
// Opens the packs that wait, one after another: a tap tears the pack, its cards fly out and turn over. Doubles become
// stars, which fly to their counter. What the cards are was settled before any of it is seen.
//
//   UICtrlCollectCardsOpenBag::OpenUI({}, [this] { GoOn(); });
#include "cards/ui/UICtrlCollectCardsCardItem.h"
#include "social/SocialPlayer.h"
#include "ui/core/UICtrlBase.h"

namespace cards {

struct UIViewCollectCardsOpenBag : ui::UIViewBase {
  BUTTONS(BackBtn);    // the whole screen
  BUTTONS(ThanksBtn);  // to who gave the cards
  NODES(Title, Pack, XLTag, CardRoot, StarCounter, StarIcon, Rays);
  NODES(Shine);  // behind a rare card
  IMAGES(PackTop, PackBody);
  TEXTS(TitleTxt, StarNumTxt, HintTxt);
  TEXTS(LeftTxt);  // packs that are still to come
};

struct OpenBagData {
  int title = 0;                 // a text, for the first pack of a round
  std::vector<int> cards = {};   // that came without a pack, and are in the album already: they come first
  std::vector<int> firsts = {};  // of these, what the album lacked: the next one like it is a double
  std::function<void()> thank = {};  // none: those who gave them can't hear it
  using Giver = std::pair<int, social::SocialPlayer>;
  std::vector<Giver> givers = {};  // of each of these cards, by its id
};

class UICtrlCollectCardsOpenBag
    : public ui::UICtrlBase<UICtrlCollectCardsOpenBag, UIViewCollectCardsOpenBag, ui::Shows<OpenBagData>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  bool AndroidBackPressed() override { return OnTap(), true; }
  bool TakesTaps() const override { return true; }

 private:
  using Items = std::vector<engine::Ref<UICtrlCollectCardsCardItem>>;
  engine::Task<> Run(engine::CancelToken shown);
  engine::Task<> BringPack(int level, bool isXL, engine::CancelToken shown);
  engine::Task<> Tear(engine::CancelToken shown);
  void LayOut(std::vector<int> ids);
  engine::Task<> TurnUp(UICtrlCollectCardsCardItem& item, engine::CancelToken shown);
  engine::Task<> DealCards(std::vector<int> ids, engine::CancelToken shown);
  engine::Task<> TakeCards(engine::CancelToken shown);
  engine::Task<> Tapped(int hint, engine::CancelToken shown);
  engine::Task<> Pause(float seconds, engine::CancelToken shown);  // shorter for who taps
  void OnTap();
  void ShowGivers();
  void ShowLeft(int packs);
  Items m_items;
  bool m_isTapped = false;
  double m_tappedAt = 0;  // the first time
  float m_pace = 1;       // of the pack that is opened
};

}  // namespace cards
