#include "engine/framework.h"
#include "ratio.h"

#include <algorithm>
#include <cstdio>
#include <limits>
#include <regex>
#include <vector>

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
            if (run.error_occurred)
                mError = run.error_message;
            double& best = run.benchmark_name().starts_with("limit") ? mLimit : mOurs;
            const auto own = run.counters.find(Ratio::OWN_TIME);
            best = std::min(best, own != run.counters.end() ? own->second.value : run.GetAdjustedCPUTime());
        }
    }

    double mOurs = std::numeric_limits<double>::max();
    double mLimit = std::numeric_limits<double>::max();
    std::string mError;
};

} // namespace

Ratio::Ratio(const char* name, const char* limitName, Function ours, Function limit)
{
    Pairs().push_back({name, limitName, ours, limit});
}

int main(int argc, char** argv)
{
    engine::EnterFrameWork();
    const std::regex filter(argc > 1 ? argv[1] : "", std::regex::icase);
    int failures = 0;
    for (const Pair& pair : Pairs())
    {
        if (!std::regex_search(pair.name, filter))
            continue;

        benchmark::ClearRegisteredBenchmarks();
        for (int round = 0; round < 3; ++round)
        {
            benchmark::RegisterBenchmark("ours", pair.ours)->MinTime(0.1);
            benchmark::RegisterBenchmark("limit", pair.limit)->MinTime(0.1);
        }
        BestTimes times;
        benchmark::RunSpecifiedBenchmarks(&times);
        if (times.mError.empty())
            std::printf("%s: %.2f x %s\n", pair.name.c_str(), times.mOurs / times.mLimit, pair.limitName.c_str());
        else
            std::printf("%s: failed, %s\n", pair.name.c_str(), times.mError.c_str()), ++failures;
        std::fflush(stdout);
    }
    return failures != 0;
}
