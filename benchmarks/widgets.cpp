/*
 * Times widgets at rest, a label whose text changes, and the layout of a long text. CrowdedStage
 * builds the panels for the first two, and its widget list lets the yardstick visit the same
 * widgets directly. ChangeLabel times itself and reports its own figure, while the others leave
 * that to the benchmark loop.
 */
#include "ratio.h"

#include "widgets/stage.h"

#include <chrono>

using namespace engine;

namespace
{

constexpr int WIDGETS_A_PANEL = 250, MANY_PANELS = 20;

/// Panels of sprites with a label on every fifth.
struct CrowdedStage : Stage
{
    explicit CrowdedStage(int panels)
    {
        for (int p = 0; p < panels; ++p)
        {
            const UIPanel* own = Add<UIPanel>();
            for (int i = 0; i < WIDGETS_A_PANEL; ++i)
            {
                // The cast gives both branches one type. Each panel gets 50 labels, at 0, 5, 10
                // and so on, and 200 sprites.
                widgets.push_back(i % 5 ? static_cast<UIWidget*>(Sprite("plain", own)) : Label("12345", own));
                widgets.back()->depth(i % 5 == 0);
            }
        }
        // Lets the new widgets settle, so that a benchmark does not begin with their first frames.
        Step();
        Step();
    }

    std::vector<UIWidget*> widgets;
};

void IdleWidgets(benchmark::State& state)
{
    const CrowdedStage stage(MANY_PANELS);
    for (auto _ : state)
        Stage::Step();
}

void VirtualCallOnEachWidget(benchmark::State& state)
{
    const CrowdedStage stage(MANY_PANELS);
    for (auto _ : state)
        for (const UIWidget* widget : stage.widgets)
            benchmark::DoNotOptimize(widget->alpha());
}

const Ratio idleWidgets("idle widgets", "a virtual call for each", IdleWidgets, VirtualCallOnEachWidget);

/// What a frame with the change takes more than an idle one, by the median.
template <int panels>
void ChangeLabel(benchmark::State& state)
{
    using Clock = std::chrono::steady_clock;
    const CrowdedStage stage(panels);
    // The cast holds because the first widget of each panel is a label.
    auto* label = static_cast<UILabel*>(stage.widgets.front());
    // Counting from 10000 keeps the text at five digits, like the "12345" it replaces, up to
    // 99999.
    int number = 10000;
    std::vector<double> costs;
    for (auto _ : state)
    {
        const auto start = Clock::now();
        Stage::Step();
        const auto middle = Clock::now();
        label->text(std::to_string(++number));
        Stage::Step();
        // The first step is idle and the second carries the change, so their difference is the
        // cost of the change. If they take 50 and 58 microseconds, 8000 is stored.
        costs.push_back(std::chrono::duration<double, std::nano>((Clock::now() - middle) - (middle - start)).count());
    }
    std::ranges::sort(costs);
    // The median leaves out the odd slow frame, which would pull up a mean.
    state.counters[Ratio::OWN_TIME] = costs[costs.size() / 2];
}

const Ratio changedLabel("a changed label", "the same in its panel alone", ChangeLabel<MANY_PANELS>, ChangeLabel<1>);

std::string LongText()
{
    std::string text;
    while (text.size() < 2000)
        text += "The quick brown fox jumps over a lazy dog. ";
    // The sentence has 43 characters, so 47 of them make 2021, which are cut to 2000.
    return text.substr(0, 2000);
}

void LayOutText(benchmark::State& state)
{
    const Stage stage;
    UILabel* label = stage.Label(LongText());
    label->overflowMethod(UILabel::Overflow::ResizeHeight);
    label->width(600);
    for (auto _ : state)
    {
        // Marks the text as changed in each run, so that the size is not just read back from the
        // last one.
        label->MarkAsChanged();
        benchmark::DoNotOptimize(label->printedSize());
    }
}

void AddUpAdvances(benchmark::State& state)
{
    const Ref<Font> font = Font::ForTests();
    const std::string text = LongText();
    for (auto _ : state)
    {
        int sum = 0;
        for (const char character : text)
            sum += font->Advance(static_cast<char32_t>(character), 20);
        benchmark::DoNotOptimize(sum);
    }
}

const Ratio layingOutText("laying out text", "adding up its cached advances", LayOutText, AddUpAdvances);

} // namespace
