#pragma once
// What a folder of the game has for a list of the whole: its tables, windows and components. It says so in
// its Register.cpp, and nowhere else:
//
//   const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
//     windows.Add<UICtrlShop>();
//   });
//
// The order of folders is nobody's promise. What needs one stands in a plain list (core/Call.h).
#include <vector>

namespace core {

template <class List>
class Registration {
 public:
  using Fill = void (*)(List&);
  explicit Registration(Fill fill) { All().push_back(fill); }
  static void FillAll(List& list) {
    for (Fill fill : All()) fill(list);
  }

 private:
  static std::vector<Fill>& All() {
    static std::vector<Fill> all;
    return all;
  }
};

}  // namespace core
