/*
 * Times two ways of moving bytes against the system's own calls: an HTTP download against a bare
 * socket, and small writes to a file against one large write. Both downloads use the server that
 * Server makes once, and both writers use the path from FieldsFile and delete the file after their
 * loop.
 */
#include "ratio.h"

#include "bodyserver.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/web/httpcall.h"
#include "engine/web/socket.h"

#include <array>
#include <filesystem>
#include <thread>

#include <fcntl.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace engine;

namespace
{

constexpr std::size_t SIZE = 32 << 20;

const BodyServer& Server()
{
    static BodyServer server(SIZE);
    return server;
}

void Download(benchmark::State& state)
{
    const Console::Recording quiet;
    // The same size of block as in ReceiveBare, so that both sides copy in equal pieces.
    std::array<char, 34816> block;
    for (auto _ : state)
    {
        HttpCall call({.address = Server().Address()});
        call.Open();
        while (call.Read(block.data(), block.size()))
            ;
    }
}

void ReceiveBare(benchmark::State& state)
{
    std::array<char, 34816> block;
    for (auto _ : state)
    {
        Socket socket(Address::Family::V4);
        socket.Connect(Server().At());
        // 18 is the length of the request with both line ends.
        socket.Send("GET / HTTP/1.1\r\n\r\n", 18);
        for (std::size_t received = 0; received < SIZE;)
            received += socket.Receive(block.data(), block.size(), -1).value_or(0);
    }
}

const Ratio download("a download of 32 MB", "the same bytes from a bare socket", Download, ReceiveBare);

// 1048576 numbers, which at four bytes each make 4 MiB.
constexpr int FIELDS = 1 << 20;

std::string FieldsFile()
{
    // The process number keeps two runs at the same time from writing to one file.
    return std::filesystem::temp_directory_path() / ("fields." + std::to_string(::getpid()));
}

void WriteFields(benchmark::State& state)
{
    for (auto _ : state)
    {
        File file(FieldsFile(), File::Mode::Create);
        for (int i = 0; i < FIELDS; ++i)
            file.Write(&i, sizeof i);
        file.Close();
    }
    File::Delete(FieldsFile());
}

void WriteBlock(benchmark::State& state)
{
    std::vector<int> block(FIELDS);
    for (auto _ : state)
    {
        const int handle = ::open(FieldsFile().c_str(), O_CREAT | O_TRUNC | O_WRONLY, 0600);
        // Filling the block is timed too, since the other side also produces its numbers as it
        // writes.
        for (int i = 0; i < FIELDS; ++i)
            block[static_cast<std::size_t>(i)] = i;
        benchmark::DoNotOptimize(::write(handle, block.data(), block.size() * sizeof(int)));
        ::close(handle);
    }
    File::Delete(FieldsFile());
}

const Ratio fields("a million numbers into a file one by one", "one block", WriteFields, WriteBlock);

} // namespace
