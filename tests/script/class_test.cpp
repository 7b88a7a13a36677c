/*
 * Checks what Lua scripts get when they use C++ classes. A Describe function lists what a class
 * offers, and a script::Class object at namespace level registers it under its script name. The
 * tests run Lua text, fetch results with Give and compare them with the same objects held in C++.
 * Three kinds of type behave differently: counted objects are shared, a watched manager is pointed
 * to without being owned, and plain records are copied. The static members of the test class
 * outlive a test, so later tests see what is left in them.
 */
#include "fixture.h"
#include "script/class.h"

#include <numeric>

namespace
{

using engine::Ref;
using engine::vec3;

class Creature : public engine::Object
{
public:
    explicit Creature(const std::string& name = "", int strength = 0) : strength(strength) { Name(name); }

    int Layer() const { return mLayer; }
    void Layer(int layer) { mLayer = layer; }
    float Add(float a, float b) const { return a + b; }
    virtual std::string Sound() const { return "?"; }
    vec3 Where() const { return {1, 2, 3}; }
    std::string Find(int index) { return "index " + std::to_string(index); }
    std::string Find(const std::string& name) { return "name " + name; }
    // Here fraction is read and written while end is written only. A start of (2, 4, 6) with 0.5
    // gives the end (1, 2, 3) and leaves 0.25. The end has to be worked out before fraction is
    // halved.
    bool Trace(const vec3& start, float& fraction, vec3& end) const
    {
        end = start * fraction;
        fraction /= 2;
        return true;
    }
    Creature* Friend() const { return mFriend.Get(); }
    void Friend(Creature* other) { mFriend = other; }
    static Ref<Creature> Latest() { return sLatest; }

    static inline Ref<Creature> sLatest;
    int strength;
    static inline float scale = 1.5f;
    static inline engine::Event<int> onBite;
    engine::Callback<int(Creature&, int)> judge;
    void Load(engine::Callback<void(Creature*)> done) { waiting = std::move(done); }
    // An empty done is never a match, not even while waiting is empty too.
    bool Withdraw(const engine::Callback<void(Creature*)>& done) { return done && done == waiting; }
    engine::Callback<void(Creature*)> waiting;
    std::vector<Ref<Creature>> pack;
    std::map<std::string, int> prey{{"deer", 2}, {"hare", 5}};
    const std::vector<Ref<Creature>>& Pack() const { return pack; }
    int Sum(const std::vector<int>& values) const { return std::accumulate(values.begin(), values.end(), 0); }
    // Takes a pointer to the base, so the binding must convert the object it holds to that base
    // correctly for the comparison to succeed.
    bool IsSelf(engine::Counted* other) const { return other == this; }
    bool Is(const engine::Type& type) const { return type.IsClassOf(this); }
    script::Value Same(const script::Value& value) const { return value; }

private:
    int mLayer = 4;
    Ref<Creature> mFriend;
};

// Has no Describe of its own: scripts use it through what Creature offers, and virtual calls still
// reach its overrides.
class Wolf : public Creature
{
public:
    std::string Sound() const override { return "howl"; }
};

void Describe(script::Members<Creature>& c)
{
    // The default for scripts is apart from the 0 of the C++ constructor: Test.Creature('Bo') has
    // a strength of 7.
    c.Constructor<const std::string&, int>(script::Default(7));
    c.Operation("Add", &Creature::Add, script::Default(0.5f));
    c.Operation("Sound", &Creature::Sound);
    c.Operation("Where", &Creature::Where);
    // Two forms under one name; pick selects the C++ overload by its parameter type, and a call
    // from a script takes the form that its argument fits.
    c.Operation("Find", script::pick<int>(&Creature::Find));
    c.Operation("Find", script::pick<const std::string&>(&Creature::Find));
    // Marks the third parameter as output alone, so a script passes start and fraction and gets
    // back the result, the new fraction and end.
    c.Operation("Trace", &Creature::Trace, script::Out<3>());
    c.Operation("Latest", &Creature::Latest);
    // A function that takes the object as its first parameter serves as an operation like a real
    // method.
    c.Operation("Twice", [](Creature& self) { return self.strength * 2; });
    c.Property("Layer", &Creature::Layer, &Creature::Layer);
    c.Property("Friend", &Creature::Friend, &Creature::Friend);
    // Given without a setter, which makes it read-only: assigning to it in a script is an error.
    c.Property("Shown", &Creature::Layer);
    c.Field("strength", &Creature::strength);
    // A static member, which scripts reach through the class as Test.Creature.scale.
    c.Field("scale", &Creature::scale);
    c.Field("onBite", &Creature::onBite);
    c.Field("judge", &Creature::judge);
    c.Operation("Load", &Creature::Load);
    c.Operation("Withdraw", &Creature::Withdraw);
    c.Property("Pack", &Creature::Pack);
    c.Field("prey", &Creature::prey);
    c.Operation("Sum", &Creature::Sum);
    c.Operation("Is", &Creature::Is);
    c.Operation("IsSelf", &Creature::IsSelf);
    c.Operation("Same", &Creature::Same);
    c.Constant("LEGS", 4);
}
const script::Class<Creature> creatures("Test.Creature", Describe);

// Lets a script wrap a function as Test.Creature.Done(f). The wrapped callback must equal the one
// made when f itself is passed.
const script::CallbackName done("Test.Creature.Done");

struct Food
{
    explicit Food(int given = 0) : amount(given) {}
    int amount;
};

// Scripts hold it by plain pointer and do not keep it alive. Its base is what lets them notice
// that it has ended.
class Keeper : public engine::Watched
{
public:
    int Feed(const Food& food) const { return food.amount; }
    void Double(Food& food) const { food.amount *= 2; }
    Keeper* Self() { return this; }
    // Counts one more than the waits: a function that waits twice makes Advance answer true twice
    // and then false, which gives 3.
    int Run(engine::Steps steps) const
    {
        int count = 1;
        while (steps.Advance())
            ++count;
        return count;
    }
    Food food;
};

void Describe(script::Members<Food>& c)
{
    c.Constructor<int>();
    c.Field("amount", &Food::amount);
}
const script::Class<Food> foods("Test.Food", Describe);

void Describe(script::Members<Keeper>& c)
{
    c.Operation("Feed", &Keeper::Feed);
    c.Operation("Double", &Keeper::Double);
    c.Operation("Self", &Keeper::Self);
    c.Operation("Run", &Keeper::Run);
    c.Field("food", &Keeper::food);
}
const script::Class<Keeper> keepers("Test.Keeper", Describe);

class ScriptClass : public ScriptTest
{
};

TEST_F(ScriptClass, OperationsAndPropertiesWork)
{
    state.Run("a = Test.Creature('Ann', 3)  b = Test.Creature('Bo')");
    EXPECT_EQ(Give<int>("a.strength"), 3);
    EXPECT_EQ(Give<int>("b.strength"), 7);
    EXPECT_EQ(Give<float>("a:Add(1, 2)"), 3);
    EXPECT_EQ(Give<float>("a:Add(1)"), 1.5f);
    EXPECT_EQ(Give<int>("a:Twice()"), 6);
    // The number 2.9 is cut to 2 and not rounded, and the text 'x' selects the other form.
    EXPECT_EQ(Give<std::string>("a:Find(2.9) .. a:Find('x')"), "index 2name x");
    EXPECT_EQ(Give<vec3>("a:Where() * 2 - vec3(1, 1, 1)"), vec3(1, 3, 5));
    state.Run("a.Layer = a.Layer + 1  a.Friend = b  Test.Creature.scale = Test.Creature.scale * 2");
    EXPECT_EQ(Give<int>("a.Layer"), 5);
    EXPECT_TRUE(Give<bool>("a.Friend == b and b.Friend == nil"));
    EXPECT_EQ(Creature::scale, 3);
    EXPECT_EQ(Give<int>("Test.Creature.LEGS"), 4);
    const auto [hit, fraction, end] = Give<std::tuple<bool, float, vec3>>("a:Trace(vec3(2, 4, 6), 0.5)");
    EXPECT_EQ(fraction, 0.25f);
    EXPECT_EQ(end, vec3(1, 2, 3));
}

TEST_F(ScriptClass, TheSameFunctionGivesEqualCallbacks)
{
    // The functions f and g have the same code but come from two calls of make, so they are
    // different functions and only f may match what Load has stored.
    state.Run("a = Test.Creature()  heard = nil  local function make() return function(c) heard = c end end"
              "  f, g = make(), make()  a:Load(f)");
    EXPECT_TRUE(Give<bool>("a:Withdraw(Test.Creature.Done(f))"));
    EXPECT_FALSE(Give<bool>("a:Withdraw(g)"));
    EXPECT_FALSE(Give<bool>("a:Withdraw(nil)"));
    const auto creature = Give<Ref<Creature>>("a");
    creature->waiting(creature);
    EXPECT_TRUE(Give<bool>("heard == a"));

    // The way back: a C++ callback called by a script, with 7 + 3 = 10.
    creature->judge = [](Creature& self, int value) { return self.strength + value; };
    EXPECT_EQ(Give<int>("a.judge(a, 3)"), 10);
    // The creature is still held here, so its callback outlives the machine that its function
    // belonged to. The fixture closes the machine a second time afterwards.
    script::State::Close();
    creature->waiting(creature); // inert, no crash
    EXPECT_TRUE(creature->waiting == creature->waiting);
}

TEST_F(ScriptClass, EventsAreChangedByAssignment)
{
    state.Run("sum = 0  function f(n) sum = sum + n end  Test.Creature.onBite = Test.Creature.onBite + f");
    Creature::onBite(3);
    // Subtracting gives a new value and leaves the event alone until it is assigned, so f still
    // hears the second bite and sum goes from 3 to 6.
    state.Run("local unused = Test.Creature.onBite - f");
    Creature::onBite(3);
    EXPECT_EQ(Give<int>("sum"), 6);
    state.Run("Test.Creature.onBite = Test.Creature.onBite - f");
    Creature::onBite(3);
    state.Run("Test.Creature.onBite = f  Test.Creature.onBite(1)  Test.Creature.onBite = nil");
    EXPECT_EQ(Give<int>("sum"), 7);
    EXPECT_TRUE(Creature::onBite.IsEmpty());

    // The value in saved keeps f although the event has been emptied, and assigning an event to
    // itself must neither lose nor double its functions: one bite of 1 takes sum from 7 to 8.
    state.Run("Test.Creature.onBite = f  saved = Test.Creature.onBite  Test.Creature.onBite = nil "
              "Test.Creature.onBite = saved  Test.Creature.onBite = Test.Creature.onBite");
    Creature::onBite(1);
    EXPECT_EQ(Give<int>("sum"), 8);

    state.Run("Test.Creature.onBite = function(n) saved(2 * n) end"); // an earlier value can still be called
    Creature::onBite(1);
    EXPECT_EQ(Give<int>("sum"), 10);
    // Now saved holds f twice, and each subtraction takes away one of them.
    state.Run("saved = saved + f  Test.Creature.onBite = saved  Test.Creature.onBite = saved - f - f");
    EXPECT_TRUE(Creature::onBite.IsEmpty());
}

TEST_F(ScriptClass, ListsAndMapsOfAnObjectAreSeenAsTheyAre)
{
    state.Run("a, b = Test.Creature('a'), Test.Creature('b')  pack = a.Pack");
    const auto a = Give<Ref<Creature>>("a"), b = Give<Ref<Creature>>("b");
    EXPECT_EQ(Give<int>("#pack"), 0);
    // The script fetched pack while it was empty, yet sees the new content, so it has a view and
    // not a copy. A null entry counts in the length and reads as nil.
    a->pack = {a, nullptr, b};
    EXPECT_TRUE(Give<bool>("#pack == 3 and pack[1] == a and pack[2] == nil and pack[3] == b and pack[4] == nil"));
    // The creature held itself through its pack, and that cycle would have kept it alive.
    a->pack.clear();

    EXPECT_EQ(Give<int>("a.prey.hare"), 5);
    // Assigning a table replaces the whole map and does not merge: deer and hare are gone
    // afterwards.
    state.Run("sum = 0  for kind, count in pairs(a.prey) do sum = sum + count end  a.prey = { wren = 9 }");
    EXPECT_EQ(Give<int>("sum"), 7);
    EXPECT_EQ(a->prey, (std::map<std::string, int>{{"wren", 9}}));
    state.Run("for name, value in pairs(Test.Creature) do if name == 'LEGS' then legs = value end end");
    EXPECT_EQ(Give<int>("legs"), 4);

    // Each number is cut to a whole one, so the list gives 1 + 2 + 3 = 6, and nil stands for an
    // empty list that adds 0.
    EXPECT_EQ(Give<int>("a:Sum({ 1, 2, 3.9 }) + a:Sum(nil)"), 6);
    EXPECT_TRUE(Give<bool>("a:Is(Test.Creature) and a:IsSelf(a)"));
    EXPECT_TRUE(Give<bool>("a:Same(a) == a and a:Same(vec3(1, 2, 3)) == vec3(1, 2, 3) and a:Same('x') == 'x'"));
}

TEST_F(ScriptClass, DerivedAndDestroyedObjects)
{
    const Ref<Wolf> wolf = engine::Make<Wolf>();
    Creature::sLatest = wolf;
    state.Run("w = Test.Creature.Latest()");
    EXPECT_EQ(Give<std::string>("w:Sound()"), "howl");
    // The references remain after the object is destroyed. An operation called on it then gives an
    // empty result, 0 instead of 3, and raises no error, while a reference handed out anew is nil.
    engine::DestroyNow(wolf);
    EXPECT_EQ(Give<float>("w:Add(1, 2)"), 0);
    EXPECT_TRUE(Give<bool>("Test.Creature.Latest() == nil"));
    // The static reference would otherwise hold the destroyed wolf beyond this test.
    Creature::sLatest = nullptr;
}

TEST_F(ScriptClass, ManagersAreWatched)
{
    auto keeper = std::make_unique<Keeper>();
    state.Globals().Set("keeper", keeper.get());
    // A table counts as true in Lua, so "and" yields the Food of 3, not the table.
    EXPECT_EQ(Give<int>("keeper:Feed({ amount = 1 } and Test.Food(3))"), 3);
    EXPECT_TRUE(Give<bool>("keeper:Self() == keeper and not isnull(keeper)"));
    EXPECT_EQ(Give<int>("keeper:Run(function() Routine.Wait('fixed') Routine.Wait('fixed') end)"), 3);
    EXPECT_NE(ErrorOf("keeper:Run(function() error('inside') end)").find("inside"), std::string::npos);
    // Self has handed out the same pointer again, yet the object is listed once.
    ASSERT_EQ(script::HeldObjects().size(), 1u);
    EXPECT_EQ(script::HeldObjects()[0].className, "Test.Keeper");
    // Ends the manager while the script still has it. Unlike a destroyed creature, it raises an
    // error when it is used.
    keeper = nullptr;
    EXPECT_TRUE(Give<bool>("isnull(keeper)"));
    EXPECT_NE(ErrorOf("keeper:Self()").find("this Test.Keeper has ended"), std::string::npos);
}

TEST_F(ScriptClass, RecordsAreCopied)
{
    Keeper keeper;
    state.Globals().Set("keeper", &keeper);
    // Assignment copies the 3 into the keeper. The script's own record then becomes 4, and Double
    // makes it 8.
    state.Run("food = Test.Food(3)  keeper.food = food  food.amount = 4  keeper:Double(food)");
    EXPECT_EQ(keeper.food.amount, 3);
    EXPECT_EQ(Give<int>("food.amount"), 8); // by reference it is changed in place
    // Reading the field gives a copy, so the 9 goes into that copy and is lost.
    state.Run("keeper.food.amount = 9");
    EXPECT_EQ(keeper.food.amount, 3);
    // A record inside one that the script owns is written in place, unlike keeper.food. A copy
    // stays apart from its source.
    state.Run("box = Box()  box.centre.x = 1  box:Copy().centre.x = 2");
    EXPECT_TRUE(Give<bool>("box.centre.x == 1 and Box().centre.x == 0"));
}

TEST_F(ScriptClass, ErrorsNameClassAndMember)
{
    state.Run("a = Test.Creature('Ann', 3)");
    // Arguments are counted as the script wrote them: after a colon the object is not counted,
    // after a dot it is number one. The case with return is a tail call, for which Lua keeps no
    // frame of the caller, and its message must be the same.
    const std::pair<const char*, const char*> cases[] = {
        {"return a.Nothing", "Test.Creature has no member Nothing"},
        {"a.Shown = 3", "Test.Creature does not let scripts write Shown"},
        {"Test.Creature.Add = print", "Test.Creature does not let scripts write Add"},
        {"a:Add({}, 2)", "bad argument #1 to Test.Creature.Add (number expected, got table)"},
        {"return a:Add({}, 2)", "bad argument #1 to Test.Creature.Add (number expected, got table)"},
        {"a.Add(a, {}, 2)", "bad argument #2 to Test.Creature.Add (number expected, got table)"},
        {"a.Add({}, 2)", "bad argument #1 to Test.Creature.Add (Test.Creature expected, got table)"},
        {"({ Add = a.Add }):Add(2)", "calling Test.Creature.Add on bad self (Test.Creature expected, got table)"},
        {"a:Sum({ 1, {} })", "bad argument #1 to Test.Creature.Sum (in it number expected, got table)"},
        {"a:Find({})", "no form of Test.Creature.Find fits; there are:"},
        {"a:Find({})", "\tTest.Creature:Find(text)"},
        {"Test.Food({})", "bad argument #1 to Test.Food (number expected, got table)"},
        {"Routine.Start({})", "bad argument #1 to "},
        {"a.Friend = Test", "bad value for Test.Creature.Friend (Test.Creature expected, got table)"}};
    for (const auto& [text, error] : cases)
        EXPECT_NE(ErrorOf(text).find(error), std::string::npos) << ErrorOf(text);
}

} // namespace
