#pragma once
// Some flights end in a page with prizes, and some prizes in a pack of cards, beside the queue of pop-ups. For the
// player each is one more thing before he can play, so it counts among what home shows on a visit (HomeVisit.h).

namespace ui {

class PrizesBeside {
 public:
  static void OnShown() { ++s_pages; }
  static void OnVisitBegins() { s_pages = 0; }
  static int Pages() { return s_pages; }

 private:
  static inline int s_pages = 0;
};

}  // namespace ui
