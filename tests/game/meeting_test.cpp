#include "game/sample.h"

#include <future>
#include <sstream>

#include <sys/wait.h>

namespace
{

using namespace std::chrono_literals;

/// Two clients, each a program of its own, on one game server.
class Meeting : public SampleTest
{
protected:
    Meeting() { Pack(); }

    /// Gives the exit code in the end.
    std::future<int> Join(const std::string& player)
    {
        folder.Write(player + "/preferences.json", R"({"edges": 0, "account": ")" + player + "\"}");
        const std::string command = "timeout 600 " + Command("tests/game/meeting.lua", player);
        return std::async(std::launch::async, [command] { return WEXITSTATUS(std::system(command.c_str())); });
    }
    void AwaitLogin(const std::string& player)
    {
        while (server.Line() != "login " + player)
            ;
    }
    /// The players' scripts tell the server what to do by a protocol that has no meaning to it.
    void Obey()
    {
        for (const std::string& line : server.Lines())
        {
            std::istringstream words(line);
            std::string verb, type, length, bytes;
            if (words >> verb >> type >> length >> bytes && verb == "received" && type == "50")
                server.Tell(FromHex(bytes).substr(1));
        }
    }

private:
    static std::string FromHex(const std::string& digits)
    {
        std::string bytes;
        for (std::size_t place = 0; place < digits.size(); place += 2)
            bytes += static_cast<char>(std::stoi(digits.substr(place, 2), nullptr, 16));
        return bytes;
    }
};

TEST_F(Meeting, TwoPlayersSeeEachOtherInAllTheyDo)
{
    server.Tell("tame");
    std::future<int> first = Join("player1");
    AwaitLogin("player1");
    std::future<int> second = Join("player2"); // whose connection is the newest, which the server's commands are for
    while (first.wait_for(20ms) != std::future_status::ready || second.wait_for(0ms) != std::future_status::ready)
        Obey();
    EXPECT_EQ(first.get(), 0);
    EXPECT_EQ(second.get(), 0);
}

} // namespace
