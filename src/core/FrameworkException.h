#pragma once
#include <stdexcept>

namespace core {

// A mistake in the use of core's machinery: modules, state machines, pools, serializers.
class FrameworkException : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

}  // namespace core
