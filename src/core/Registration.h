#pragma once
// What a folder of the game has for a list of the whole: its tables, windows and components. It says so in
// its Register.cpp, and nowhere else:
//
//   const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
//     windows.Add<UICtrlShop>();
//   });
//
// The order of folders is nobody's promise. What needs one stands in a plain list (core/Call.h).
namespace core {

template <class List>
class Registration {
 public:
  using Fill = void (*)(List&);
  explicit Registration(Fill fill) : m_fill(fill) {
    *s_end = this;
    s_end = &m_next;
  }
  Registration(const Registration&) = delete;
  static void FillAll(List& list) {
    for (const Registration* one = s_first; one; one = one->m_next) one->m_fill(list);
  }

 private:
  const Fill m_fill;
  mutable const Registration* m_next = nullptr;
  static inline constinit const Registration* s_first = nullptr;
  static inline constinit const Registration** s_end = &s_first;
};

}  // namespace core
