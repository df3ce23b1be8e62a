#pragma once
// An embedded browser over everything but the uppermost pixels. Phones have one, which their layer hands in; elsewhere
// the page opens outside of the game.
#include <string>

#include "core/OutsideService.h"

namespace app {

class WebPage : public core::OutsideService<WebPage, class NoWebPage> {
 public:
  virtual void Show(const std::string& address, int topMargin) = 0;
  virtual void Hide() = 0;
};

class NoWebPage : public WebPage {
 public:
  void Show(const std::string& address, int) override;
  void Hide() override {}
};

}  // namespace app
