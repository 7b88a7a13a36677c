/*
 * Times two parts of an update: comparing a local list of files with the server's, and downloading
 * one large file with a check of its MD5. Versions writes the lists and the local files once, for
 * CompareVersions and for its yardstick, which only reads, hashes and looks for files. Both
 * downloads pass through TimeDownloads, which gives them the same server and the same expected sum
 * and reports the best time. A wrong result marks the benchmark as failed, so that no time is
 * taken from work that was not done.
 */
#include "assets/content.h"
#include "bodyserver.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/frame.h"
#include "engine/services/digest.h"
#include "frame/zoengineroot.h"
#include "ratio.h"
#include "update/downloads/zohttpdownloadman.h"
#include "update/versions/zoupdateversionman.h"

#include <curl/curl.h>

#include <sys/stat.h>

namespace
{

constexpr int ITEMS = 50'000;

/// A local version whose files are all in the update folder, and the server's, in which each hundredth has changed.
const Content& Versions()
{
    // "server" is the last file written, so once it exists the local list and the update folder
    // are complete as well.
    static const Content folder;
    if (engine::File::Exists(folder.Path("server")))
        return folder;
    for (const int version : {1, 2})
    {
        // The total is spelled out in the text and has to follow ITEMS.
        std::string text = R"({"GameID": "20", "BundleTotalCount": 50000, "ResourceVersion": )" +
                           std::to_string(version) + "}\n###JSON END###\n";
        for (int i = 0; i < ITEMS; ++i)
        {
            const std::string name = "effect&prefabs&fx_" + std::to_string(i) + ".bundle";
            // Item 101 ends in 1 in both versions, while item 100 ends in 1 and then in 2. Both
            // contents are equally long, so a changed file shows only in its MD5. That makes 500
            // changes among the 50000.
            const std::string content = name + std::to_string(i % 100 ? 1 : version);
            text += name + ":" + std::to_string(content.size()) + ":" +
                    engine::Hex(engine::Md5(engine::AsBytes(content))) + ":COMMON:-1\n";
            // Only the first version goes to disk, as the local state.
            if (version == 1)
                folder.Write("Update/" + name, content);
        }
        folder.Write(version == 1 ? "local" : "server", text);
    }
    return folder;
}

void CompareVersions(benchmark::State& state)
{
    const Content& folder = Versions();
    // The path is shared by the whole program, so it is put back after the loop.
    const std::string before = ZoEngineRoot::PersistentDataPath();
    ZoEngineRoot::PersistentDataPath(folder.Path("."));
    for (auto _ : state)
    {
        // A new object for each run, so that nothing found in the last one shortens the
        // comparison.
        const auto man = engine::Make<ZoUpdateVersionMan>();
        man->LoadLocalVersionAccordingToFilePath(folder.Path("local"));
        man->LoadServerVersionAccordingToFilePath(folder.Path("server"));
        man->CalcVersionDiff(UPDATE_PROCESS_TYPE::UPDATE);
        // One in a hundred has changed, so 500 files must be due for download.
        if (man->LstToDownload().size() != ITEMS / 100)
            state.SkipWithError("the comparison is wrong");
    }
    ZoEngineRoot::PersistentDataPath(before);
}

void ReadLinesAndLook(benchmark::State& state)
{
    const Content& folder = Versions();
    const std::string update = folder.Path("Update/");
    for (auto _ : state)
        for (const bool isLocal : {true, false})
        {
            const std::string text = engine::File::ReadAll(folder.Path(isLocal ? "local" : "server"));
            // Finds lines by their closing newline, so text after the last one would be passed
            // over; Versions ends each line with one.
            for (std::size_t at = 0, end; (end = text.find('\n', at)) != text.npos; at = end + 1)
            {
                const std::string_view line(&text[at], end - at);
                benchmark::DoNotOptimize(std::hash<std::string_view>()(line));
                // The name is what stands before the first colon. The two header lines are looked
                // up as well, which hardly counts beside 50000 files. Only the local list has
                // files on disk, so the server's lines are just hashed.
                if (struct stat found; isLocal)
                    benchmark::DoNotOptimize(
                        ::stat((update + std::string(line.substr(0, line.find(':')))).c_str(), &found));
            }
        }
}

const Ratio comparing("comparing versions", "reading and hashing the lines, and one look for each file",
                      CompareVersions, ReadLinesAndLook);

// 64 MiB, or 67108864 bytes.
constexpr std::size_t DOWNLOAD_SIZE = 64 << 20;

/// The work is spread over threads, so the clock on the wall counts.
void TimeDownloads(
    benchmark::State& state,
    const std::function<bool(const std::string& address, const std::string& md5, const Content& folder)>& download)
{
    // Static in a function that is no template, so both download benchmarks share one server and
    // one sum. The sum is that of a body made of nothing but 'x', and any other body counts as a
    // failed download.
    static BodyServer server(DOWNLOAD_SIZE);
    static const std::string md5 = engine::Hex(engine::Md5(engine::AsBytes(std::string(DOWNLOAD_SIZE, 'x'))));
    const engine::Console::Recording quiet;
    // Starts at an hour so that the first run replaces it; after that only a faster run does.
    std::chrono::duration<double, std::nano> best = std::chrono::hours(1);
    for (auto _ : state)
    {
        // A fresh folder for each run, so no earlier file is in the way. It is made before the
        // clock starts.
        const Content folder;
        const auto start = std::chrono::steady_clock::now();
        if (!download(server.Address(), md5, folder))
            state.SkipWithError("the download failed");
        // The type is named because the clock's difference is another duration type than best, and
        // std::min wants both alike.
        best = std::min<decltype(best)>(best, std::chrono::steady_clock::now() - start);
    }
    state.counters[Ratio::OWN_TIME] = best.count();
}

void DownloadVerified(benchmark::State& state)
{
    TimeDownloads(state,
                  [](const std::string& address, const std::string& md5, const Content& folder)
                  {
                      const auto param = engine::Make<ZoDownloadParam>();
                      param->URL(address);
                      param->FilePathName = folder.Path("file");
                      param->MD5 = md5;
                      const auto man = engine::Make<ZoHttpDownloadMan>(folder.Path(""));
                      // The download goes on while this loop runs frames until the result may be
                      // called back. The pause of a millisecond between looks keeps the loop from
                      // taking a core, and adds about that much to the time at most.
                      for (man->DownloadAsynchronous(param); !param->CanCallBack(); engine::Frame::Run())
                          std::this_thread::sleep_for(std::chrono::milliseconds(1));
                      return param->LoadState == DOWN_LOAD_STATE::SUCCED;
                  });
}

void DownloadBare(benchmark::State& state)
{
    TimeDownloads(state,
                  [](const std::string& address, const std::string& md5, const Content& folder)
                  {
                      struct Sink
                      {
                          engine::File file;
                          engine::Md5Stream digest = {};
                      } sink{{folder.Path("file"), engine::File::Mode::Create}};
                      // The plus turns the lambda into a plain function pointer. curl_easy_setopt
                      // takes variable arguments and would not convert it by itself.
                      const auto take = +[](char* data, std::size_t, std::size_t size, void* to)
                      {
                          static_cast<Sink*>(to)->file.Write(data, size);
                          static_cast<Sink*>(to)->digest.Add(engine::AsBytes({data, size}));
                          // curl takes any number other than the one it passed in as a failure and
                          // ends the transfer.
                          return size;
                      };
                      CURL* const call = curl_easy_init();
                      curl_easy_setopt(call, CURLOPT_URL, address.c_str());
                      // The star excludes all hosts from proxies, so a proxy set in the
                      // environment does not come between.
                      curl_easy_setopt(call, CURLOPT_NOPROXY, "*");
                      curl_easy_setopt(call, CURLOPT_WRITEFUNCTION, take);
                      curl_easy_setopt(call, CURLOPT_WRITEDATA, &sink);
                      curl_easy_perform(call);
                      curl_easy_cleanup(call);
                      sink.file.Close();
                      // Success is judged by the sum alone: a transfer that broke off gives
                      // another MD5.
                      return engine::Hex(sink.digest.End()) == md5;
                  });
}

const Ratio verified("a verified download", "the bare library with MD5, to disk", DownloadVerified, DownloadBare);

} // namespace
