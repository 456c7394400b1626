#pragma once

#include <string>
#include <vector>

class RoomServer;

/// Returns a line with which friends can connect for each address of this machine, the one that most probably works first.
std::vector<std::string> Invitations(const RoomServer& server);
