#pragma once

#include <string>
#include <vector>

class RoomServer;

/// Returns one line for each address of this machine, the one that most probably works first. Players connect to the server by entering
/// one of these lines in the game.
std::vector<std::string> Invitations(const RoomServer& server);
