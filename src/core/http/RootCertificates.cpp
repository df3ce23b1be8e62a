/*
 * Holds one PEM text for the whole program, handed out by reference.
 */
#include "core/http/RootCertificates.h"

#include <utility>

namespace core {

static std::string s_pem;

void SetRootCertificates(std::string pem) { s_pem = std::move(pem); }
const std::string& RootCertificates() { return s_pem; }

}  // namespace core
