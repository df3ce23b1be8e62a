#pragma once
// An embedded browser over everything but the uppermost pixels. Phones have one, which their layer hands in;
// elsewhere nothing shows.
#include <string>

#include "core/ServiceBase.h"

namespace app {

class WebPage : public core::ServiceBase<WebPage> {
 public:
  virtual void Show(const std::string& /*address*/, int /*topMargin*/) {}
  virtual void Hide() {}
};

}  // namespace app
