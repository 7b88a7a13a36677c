/*
 * Checks how components are ticked, ended and used again, how the class pools hand objects back,
 * and how a shaken entity moves. The traced components write into one shared string, so the order
 * of calls across several of them can be compared as text. The shake tests step a loaded crate by
 * fixed times and compare the place of its node with the place the entity was given.
 */
#include "entity/actorgame.h"
#include "entity/components/zoentityshakecomponent.h"

namespace
{

using ClassPools = ActorGame;

std::string componentTrace;

// Each kind gives a type of its own, and a note is a letter plus the kind's number: "u4" is an
// Update of the component whose kind is 4.
template <ENTITY_COMP_TYPE KIND>
struct Traced : ZoEntityComponent
{
    Traced() : ZoEntityComponent(KIND) {}
    void Note(char what) const { componentTrace += what + std::to_string(static_cast<int>(KIND)); }
    void Update(float) override { Note('u'); }
    void LateUpdate() override { Note('l'); }
    void OnReset() override { Note('r'); }
    void OnDestroy() override
    {
        Note('d');
        // The override replaces the base method, so the base has to be called for its own ending
        // work to happen.
        ZoEntityComponent::OnDestroy();
    }
};

TEST_F(ClassPools, ComponentsEndInTheOrderOfTheirKindsAndAreUsedAgain)
{
    using enum ENTITY_COMP_TYPE;
    Start();
    const auto owner = MakeComponent<ZoComponentOperation>();
    auto* const ragdoll = owner->AddEntityComp<Traced<RAGDOLL>>(RAGDOLL);
    auto* const effects = owner->AddEntityComp<Traced<EFFECT_MAN>>(EFFECT_MAN);
    owner->AddEntityComp<Traced<ANIMATOR>>(ANIMATOR);
    const std::uint32_t id = ragdoll->GUID();
    ragdoll->LifeOver(true);
    effects->Enable(false);

    // The string is global, so it is emptied here to leave only the calls made below.
    componentTrace.clear();
    owner->Update(0);
    owner->LateUpdate();
    owner->OnReset();
    owner->OnDestroy();
    // Update passes over one of the three and LateUpdate over two, yet reset and destroy still
    // reach all three, in rising order of kind.
    EXPECT_EQ(componentTrace, "u4u1"
                              "l1"
                              "r1r2r4"
                              "d1d2d4");
    EXPECT_EQ(owner->GetComponentCount(), 0);

    // The end of the owner has already given this one back. If the second release stored it twice,
    // both requests below would get the same object.
    ZoDraxHelperUtil::ReleaseEntityCompClass(ragdoll); // a second time
    const auto again = ZoDraxHelperUtil::GetEntityCompClass<Traced<RAGDOLL>>(RAGDOLL);
    EXPECT_EQ(again, ragdoll);
    EXPECT_EQ(again->GUID(), id);
    EXPECT_FALSE(again->Owner() || again->LifeOver());
    EXPECT_NE(ZoDraxHelperUtil::GetEntityCompClass<Traced<RAGDOLL>>(RAGDOLL), again);
}

TEST_F(ClassPools, EntitiesComeBackByExactClassOldestFirstUpToTheCap)
{
    Start();
    ZoDraxHelperUtil::MAX_ENTITY_CALSS_CACHED = 3;
    const auto actor = MakeComponent<ZoActorEntity>();
    const auto first = MakeComponent<ZoEntity>(), second = MakeComponent<ZoEntity>(), third = MakeComponent<ZoEntity>();
    const std::uint32_t id = first->GUID();
    // With a cap of 3, actor and first take two places, the repeated first takes none, second
    // takes the last and third is turned away.
    for (ZoEntity* entity : std::initializer_list<ZoEntity*>{actor, first, first, second, third})
        ZoDraxHelperUtil::ReleaseZoEntityClass(entity);
    ZoDraxHelperUtil::PrintCount();
    EXPECT_EQ(log.Count("EntityCount: 3"), 1);
    EXPECT_EQ(log.Count("entitycompimp data RAGDOLL Count: 1"), 1);

    EXPECT_EQ(ZoDraxHelperUtil::GetZoEntityClass<ZoEntity>(), first);
    // An entity gets a new GUID when it is used again, whereas the component above keeps its old
    // one.
    EXPECT_NE(first->GUID(), id);
    EXPECT_EQ(ZoDraxHelperUtil::GetZoEntityClass<ZoEntity>(), second);
    EXPECT_NE(ZoDraxHelperUtil::GetZoEntityClass<ZoEntity>(), third);
    // The actor was released before first, but requests for a plain ZoEntity passed it over,
    // because only the exact class matches.
    EXPECT_EQ(ZoDraxHelperUtil::GetZoEntityClass<ZoActorEntity>(), actor);

    // In the editor a released entity is not handed out again.
    ZoEngineRoot::SetEditor(true);
    ZoDraxHelperUtil::ReleaseZoEntityClass(first);
    EXPECT_NE(ZoDraxHelperUtil::GetZoEntityClass<ZoEntity>(), first);
}

TEST(EntityComponent, ForgetsAnOwnerThatHasGone)
{
    auto owner = MakeComponent<ZoComponentOperation>();
    const engine::Ref component = owner->AddComponent<ZoBaseComponent>();
    EXPECT_EQ(component->Owner(), owner.Get());
    // The component outlives its owner here, so it must see that the owner is gone and not keep an
    // old pointer.
    owner = nullptr;
    EXPECT_FALSE(component->Owner());
}

using EntityShake = ActorGame;

TEST_F(EntityShake, SwingsLessOnlyOnTheWayBackAndEndsWhereItBegan)
{
    Start();
    const Actor crate = LoadPlain("crate.prefab");
    crate->Position({0, 5, 0});
    const engine::Transform& node = *crate->Transform();
    crate->ShakeEntity({1000, 46, CameraShakeType::UpAndDown, 1, 0.2f});
    // Each tick lands on the next swing. Swings out keep the full 1, while those back lose 0.2 for
    // every swing so far: 1 - 1 * 0.2 = 0.8, then 1 - 3 * 0.2 = 0.4.
    for (const float offset : {1.f, -0.8f, 1.f, -0.4f})
    {
        Tick(1, 0.05);
        EXPECT_NEAR(node.Position().y, 5 + offset, 1e-5);
    }
    Tick(3, 0.05);
    // Compared exactly, so no rounding from the swings may be left in the height.
    EXPECT_EQ(node.Position().y, 5);
    EXPECT_FALSE(crate->ShakeComp()->Enable());

    crate->ShakeEntity({1000, 46, CameraShakeType::LeftAndRight, 1, 0});
    Tick(1, 0.05);
    // The first swing may go to either side, so only its size is checked.
    EXPECT_EQ(std::abs(node.Position().x), 1);
    EXPECT_EQ(crate->GetComponents<ZoEntityShakeComponent>().size(), 1u);
}

TEST_F(EntityShake, LetsTheEntityWalkOnAndMount)
{
    Start();
    const Actor crate = LoadPlain("crate.prefab"), horse = LoadPlain("crate.prefab");
    horse->Position({50, 0, 0});
    // The first round leaves the crate free, the second mounts it on the horse in the middle of
    // the shake.
    for (engine::Transform* const mount : {static_cast<engine::Transform*>(nullptr), horse->Transform()})
    {
        crate->Position({100, 0, 0});
        crate->ShakeEntity({500, 46, CameraShakeType::Random, 1, 0});
        for (int i = 0; i < 5; ++i)
        {
            Tick(1, 0.05);
            crate->Position(crate->Position() + vec3(0, 0, 1));
            // The entity reports the place it was given, while its node is off that place by the
            // swing.
            EXPECT_NE(crate->Transform()->Position(), crate->Position());
        }
        if (mount)
            crate->Parent(mount);
        Tick(10, 0.05);
        // Five steps of 1 along z end at (100, 0, 5). Once mounted, the crate settles on the horse
        // at (50, 0, 0) and its own walk no longer counts.
        const vec3 place = mount ? vec3(50, 0, 0) : vec3(100, 0, 5);
        EXPECT_LT(glm::distance(crate->Transform()->Position(), place), 1e-4);
    }
}

} // namespace
