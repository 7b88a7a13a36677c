/*
 * Two comparisons of text controls on a stage. The first lays out the same number of characters as
 * one rich text and as twenty; if the work grows in step with the length, both take about the same
 * time. The second changes a label's text and reads its height, once from a script and once from
 * C++, which shows what the way through the script adds.
 */
#include "ratio.h"
#include "widgets/stage.h"

#include "script/stack.h"
#include "script/state.h"
#include "ui/controls/text/dlgrichlabel.h"
#include "ui/controls/widgets/zodlglabel.h"

namespace
{

/// 4,000 characters in all, as that many texts.
template <int TEXTS>
void LayOutRichText(benchmark::State& state)
{
    const Stage stage;
    engine::UILabel* const label = stage.Label("");
    label->width(400);
    auto* const rich = label->GetNode()->Add<DlgRichLabel>();
    rich->atlas = stage.atlas;
    std::string text;
    // A piece has 200 characters, so the single text takes twenty of them and each of the twenty
    // texts takes one.
    while (text.size() < 4000 / TEXTS) // 200 characters
        text += "The [f2a33c]quick brown fox[-] jumps over [url=dog]a lazy dog[/url] *#img=plain#* and [b]runs on[/b] "
                "through the town, past the pond and the sheep, until it comes to the gate, where it lies down now. ";
    for (auto _ : state)
    {
        for (int i = 0; i < TEXTS; ++i)
            rich->SetText(text);
        // Sweeping within the loop counts the clearing away too, and keeps leftovers from piling
        // up over the rounds.
        engine::SweepMarked();
    }
}
const Ratio richText("rich text", "twenty texts of a twentieth of the length", LayOutRichText<1>, LayOutRichText<20>);

constexpr int LABEL_WRITES = 100;
const std::string labelTexts[] = {"You have slain 17 of 20 monsters", "You have slain 18 of 20 monsters"};

/// Reading its height lays it out.
engine::UILabel* GrowingLabel(const Stage& stage)
{
    engine::UILabel* const label = stage.Label("");
    label->overflowMethod(engine::UILabel::Overflow::ResizeHeight);
    label->width(200);
    return label;
}

void SetLabelFromScript(benchmark::State& state)
{
    const Stage stage;
    script::State& lua = script::State::Create();
    lua.Start();
    lua.Globals().Set("label", MakeWrapper<ZoDlgLabel>(nullptr, GrowingLabel(stage)));
    // All the writes happen in one call, so that entering the script weighs little beside them.
    // The two texts take turns, also from one call to the next: with 100 writes a call ends on a
    // and the next begins with b. A write thus never repeats the text already there.
    lua.Run("function Write(count, a, b) local label, size = label for i = 1, count do "
            "label.text = i % 2 == 0 and a or b size = label.height end end");
    const script::Function write = lua.Globals().GetFunction("Write");
    for (auto _ : state)
        write.Call(LABEL_WRITES, labelTexts[0], labelTexts[1]);
    script::State::Close();
}

void SetLabelFromCode(benchmark::State& state)
{
    const Stage stage;
    engine::UILabel* const label = GrowingLabel(stage);
    for (auto _ : state)
        for (int i = 0; i < LABEL_WRITES; ++i)
        {
            label->text(labelTexts[i % 2]);
            benchmark::DoNotOptimize(label->height());
        }
}
const Ratio labelFromScript("a script sets a label's text", "the same from C++", SetLabelFromScript, SetLabelFromCode);

} // namespace
