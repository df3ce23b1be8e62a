#pragma once
// Most windows of a level have a look for each kind of level: a template and a class without anything of its
// own. Which one belongs to the present level is decided here.
//
//   using Looks = WindowLooks<UICtrlGame, UICtrlGameNormal, UICtrlGameHardLevel, ...>;
//   Looks::Open();
#include "ui/core/GUIManager.h"

namespace level {

enum class LevelKind { Normal, Hard, SuperHard, OneHitWin };
LevelKind KindOfLevel();
std::string TitleOfLevel();  // "Level 12"

template <class Window, class Normal, class Hard, class SuperHard, class OneHitWin>
struct WindowLooks {
  static Window* Open() {
    return Choose([]<class T>() -> Window* { return ui::GUIManager::Instance().OpenUI<T>(); });
  }
  static Window* Get() {  // null when it isn't there
    return Choose([]<class T>() -> Window* { return ui::GUIManager::Instance().GetUI<T>(); });
  }

 private:
  template <class F>
  static Window* Choose(F f) {
    switch (KindOfLevel()) {
      case LevelKind::Hard:
        return f.template operator()<Hard>();
      case LevelKind::SuperHard:
        return f.template operator()<SuperHard>();
      case LevelKind::OneHitWin:
        return f.template operator()<OneHitWin>();
      default:
        return f.template operator()<Normal>();
    }
  }
};

}  // namespace level
