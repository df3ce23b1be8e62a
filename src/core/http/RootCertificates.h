#pragma once
// Who may vouch for a server. The libraries find those of a desktop by themselves, and none on a phone: the game brings
// some along.
#include <string>

namespace core {

// PEM. Before the first connection, as other threads read them from then on. Without any, the system's hold.
void SetRootCertificates(std::string pem);
const std::string& RootCertificates();

}  // namespace core
