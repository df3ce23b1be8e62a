#pragma once
// Plays one of the house films: a template with a clip of its own name, which is the whole film. A ring runs down
// beside it, a cross comes after a while for those who have seen enough, and at the end the game says thanks.
//
// A new film is a template "HouseFilm<Name>" with an Animation, its clip in content/motion/adverts.json, and its name
// in the list of UICtrlHouseFilm.cpp.
#include "ui/core/UICtrlBase.h"

namespace adverts {

struct HouseFilmData {
  std::string Film;
  bool IsPage = false;  // nobody asked for it, and nothing is earned by it
  std::string Choice;   // what the player does, when it isn't left to him: "watched", "skipped"
  std::function<void(bool isWatched)> OnEnd;
};

struct UIViewHouseFilm : ui::UIViewBase {
  NODES(Stage);
  IMAGES(RingFill);
  TEXTS(Seconds);
  BUTTONS(SkipBtn);
  NODES(Thanks, Reward);
  BUTTONS(ContinueBtn);
};

class UICtrlHouseFilm : public ui::UICtrlBase<UICtrlHouseFilm, UIViewHouseFilm, ui::Shows<HouseFilmData>> {
 public:
  static std::string NameOf(int number);  // each in its turn

  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  void OnEnd() override;
  void OnClickClose() override;
  std::string_view OpenClip() const override { return {}; }
  bool AndroidBackPressed() override;

 private:
  void ShowThanks();
  float m_length = 0, m_time = 0;  // seconds
};

}  // namespace adverts
