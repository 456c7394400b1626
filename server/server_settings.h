#pragma once

#include <string>

/// What a server allows. `server.settings` explains each line.
struct ServerSettings {
    int Port = 28100;           // 0: any free one
    std::string Certificate;    // file; empty: "server.pem" in the game's folder for data
    std::string Region = "home";
    int TrialWebPort = 0;    // 0: no web services for trials
    int MaxConnections = 2000;
    int MaxConnectionsPerAddress = 20;
    int ConnectionsPerMinute = 120;    // from one address; each costs the server some work
    int MaxGreetingsPerAddress = 8;    // connections that haven't said hello; the oldest makes room for the next
    int MaxRooms = 500;
    int MaxRoomsPerAddress = 5;
    int EntrancesPerMinute = 12;    // into rooms, from one address
    int MaxPlayersPerRoom = 16;
    int MaxFrameKilobytes = 128;
    int MaxPropertyKilobytes = 32;     // of one player, or of one room
    int MaxWaitingKilobytes = 2048;    // for a player who reads too slowly
    int KilobytesPerSecond = 192;      // from one player, over some seconds
    int MessagesPerSecond = 2000;      // the host of a big battle sends more than a thousand
    int IdleSeconds = 20;
    int GreetingSeconds = 5;    // for somebody who has just connected

    /// Raises an error if the file can't be read; a wrong line is logged and passed over.
    static ServerSettings Read(const std::string& file);
};
