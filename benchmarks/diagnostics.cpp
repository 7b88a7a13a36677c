/*
 * Measures a log call that is refused against a call that does nothing. Both run through the same
 * template with the same path, so the difference is the cost of LogError, including the list of
 * three parts built for it.
 */
#include "diagnostics/zologman.h"
#include "ratio.h"

namespace
{

[[gnu::noinline]] void Nothing(const std::string& path)
{
    // Passing the address on makes path count as used, which keeps the call from being dropped.
    benchmark::DoNotOptimize(&path);
}

[[gnu::noinline]] void Refused(const std::string& path)
{
    ZoLogMan::LogError({"load error : ", path, " !"});
}

template <void (*call)(const std::string&)>
void Run(benchmark::State& state)
{
    const std::string path = "Assets&Resources&Config&cs_client_conf.txt";
    for (auto _ : state)
        call(path);
}

const Ratio refused("a refused log call with a text of three parts", "an empty call", Run<Refused>, Run<Nothing>);

} // namespace
