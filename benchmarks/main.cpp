#include "engine/core/frame.h"
#include "engine/framework.h"
#include "engine/services/regex.h"
#include "frame/zoengineroot.h"
#include "ratio.h"

#include <algorithm>
#include <cstdio>
#include <limits>
#include <thread>
#include <vector>

#include <sys/wait.h>
#include <unistd.h>

namespace
{

struct Pair
{
    std::string name, limitName;
    Ratio::Function ours, limit;
};

std::vector<Pair>& Pairs()
{
    static std::vector<Pair> pairs;
    return pairs;
}

/// What SkipWithError was told. Newer versions of the library keep it under another name.
template <class Run>
std::string ErrorOf(const Run& run)
{
    if constexpr (requires { run.skip_message; })
        return run.skip_message;
    else
        return run.error_message;
}

/// Keeps the best time of each benchmark: noise only ever adds.
class BestTimes : public benchmark::BenchmarkReporter
{
public:
    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (const Run& run : runs)
        {
            if (run.run_type != Run::RT_Iteration)
                continue;
            if (const std::string error = ErrorOf(run); !error.empty())
                mError = error;
            double& best = run.benchmark_name().starts_with("limit") ? mLimit : mOurs;
            const auto own = run.counters.find(Ratio::OWN_TIME);
            const double time = own != run.counters.end() ? own->second.value : run.GetAdjustedCPUTime();
            if (time < best && !run.report_label.empty())
                mRemark = " (" + run.report_label + ")";
            best = std::min(best, time);
        }
    }

    double mOurs = std::numeric_limits<double>::max();
    double mLimit = std::numeric_limits<double>::max();
    std::string mError, mRemark;
};

/// A benchmark is called many times, and may leave its game running from one to the next.
void EndWhatRuns()
{
    engine::Frame::End();
    if (ZoEngineRoot::IsRunning())
        ZoEngineRoot::DestroyRoot();
}

/// Prints its line; false when it has failed.
bool Measure(const Pair& pair)
{
    std::thread([] {}).join(); // locks are cheaper in a process that has never had a second thread, as the game has
    for (int round = 0; round < 3; ++round)
    {
        benchmark::RegisterBenchmark("ours", pair.ours)->MinTime(0.1);
        benchmark::RegisterBenchmark("limit", pair.limit)->MinTime(0.1);
    }
    BestTimes times;
    try
    {
        benchmark::RunSpecifiedBenchmarks(&times);
    }
    catch (const std::exception& exception)
    {
        times.mError = exception.what();
    }
    EndWhatRuns();
    if (times.mError.empty())
        std::printf("%s: %.2f x %s%s\n", pair.name.c_str(), times.mOurs / times.mLimit, pair.limitName.c_str(),
                    times.mRemark.c_str());
    else
        std::printf("%s: failed, %s\n", pair.name.c_str(), times.mError.c_str());
    return times.mError.empty();
}

/// In a process of its own, so that no benchmark meets what another one has left running.
bool MeasureApart(const Pair& pair)
{
    std::fflush(stdout);
    const pid_t child = ::fork();
    if (child == 0)
        std::exit(Measure(pair) ? 0 : 1);
    int status = 0;
    if (child > 0 && ::waitpid(child, &status, 0) == child && WIFEXITED(status))
        return WEXITSTATUS(status) == 0;
    std::printf("%s: crashed\n", pair.name.c_str());
    return false;
}

} // namespace

Ratio::Ratio(const char* name, const char* limitName, Function ours, Function limit)
{
    Pairs().push_back({name, limitName, ours, limit});
}

int main(int argc, char** argv)
{
    engine::EnterFrameWork();
    const engine::Regex filter(argc > 1 ? argv[1] : "", true);
    int failures = 0, chosen = 0;
    for (const Pair& pair : Pairs())
        if (filter.Matches(pair.name))
        {
            ++chosen;
            failures += !MeasureApart(pair);
        }
    if (chosen > 0)
        return failures != 0;
    std::fprintf(stderr, "No benchmark has \"%s\" in its name. There are:\n", argv[1]);
    for (const Pair& pair : Pairs())
        std::fprintf(stderr, "    %s\n", pair.name.c_str());
    return 1;
}
