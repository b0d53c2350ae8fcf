/*
 * Binds small classes to a core::Container and checks which objects it creates, for whom, in what
 * order, and how it tears them down. The classes in arena cover the kinds of constructor
 * parameters: references for required objects, pointers for optional ones, unique_ptr for owned
 * ones, and lists. Rifle records its creation and teardown in a Journal, whose lines the tests
 * compare. A child container also uses the bindings of its parent. Once an object or list has been
 * injected somewhere, unbinding the object or adding to the list must throw.
 */
#include "core/Errors.h"
#include "core/container/Container.h"
#include "core/installers/Installers.h"
#include "core/mediation/Lifecycle.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using Strings = std::vector<std::string>;

namespace arena {

using core::Container;

/// Records events in order.
struct Journal {
    Strings lines;
    void Add(std::string line) { lines.push_back(std::move(line)); }
};

class INamed {
public:
    virtual ~INamed() = default;
    virtual std::string Name() const = 0;
};
class IWeapon : public core::Implements<INamed> {};
class IArmour {
public:
    virtual ~IArmour() = default;
};

// The number makes each instantiation a class of its own, so that several rifles can be bound side
// by side and told apart in the journal. The journal must outlive the rifle, because the
// destructor still writes to it.
template <int N>
class Rifle final : public core::Implements<IWeapon, core::IDisposable, core::ILateDisposable> {
public:
    explicit Rifle(Journal& journal) : _journal(journal) { _journal.Add("+" + Name()); }
    ~Rifle() override { _journal.Add("-" + Name()); }
    std::string Name() const override { return "rifle" + std::to_string(N); }
    void Dispose() override { _journal.Add("dispose " + Name()); }
    void LateDispose() override { _journal.Add("late " + Name()); }

private:
    Journal& _journal;
};

class Knife final : public core::Implements<IWeapon> {
public:
    std::string Name() const override { return "knife"; }
};

class Rack final : public core::Implements<IArmour> {
public:
    // The first list includes objects from parent containers, the second only those of the
    // container itself. The pointer makes the armour optional: it is null if nothing is bound.
    Rack(const core::List<IWeapon>& weapons, const core::LocalList<IWeapon>& own, IArmour* armour)
        : weapons(weapons), own(own), armour(armour) {}
    const core::List<IWeapon>& weapons;
    const core::LocalList<IWeapon>& own;
    IArmour* armour;
};

class Holder {
public:
    explicit Holder(IWeapon& weapon) : weapon(weapon) {}
    IWeapon& weapon;
};
// Inherits the constructor of Holder, so the container has to supply an IWeapon here too.
class Soldier final : public core::Extends<Holder, IArmour> {
    using Extends::Extends;
};

class Camp {
public:
    explicit Camp(IArmour&) {}
};

// Takes ownership of its weapon, which a container can only grant for a transient binding.
class Owner {
public:
    explicit Owner(std::unique_ptr<IWeapon> weapon) : weapon(std::move(weapon)) {}
    std::unique_ptr<IWeapon> weapon;
};

// Appends its mark to the inner name, so the result shows the order of decoration: 'a' and then
// 'b' turn rifle1 into rifle1ab.
template <char Mark>
class Engraved final : public core::Implements<IWeapon> {
public:
    explicit Engraved(IWeapon& inner) : _inner(inner) {}
    std::string Name() const override { return _inner.Name() + Mark; }

private:
    IWeapon& _inner;
};

/// A panel with nested panels, `depth` levels deep. If `depth` is negative, the nesting never ends.
class Panel {
public:
    // The depth is a shared reference that each panel lowers. Starting at 3, the panels see 3, 2,
    // 1 and 0, the fourth stops the nesting, and -1 is left over.
    Panel(int& depth, Container& container) : inner(depth-- == 0 ? nullptr : container.Create<Panel>()) {}
    std::unique_ptr<Panel> inner;
};

// Hen and Egg need each other, so neither can be constructed first.
class Egg;
class Hen {
public:
    explicit Hen(Egg&) {}
};
class Egg {
public:
    explicit Egg(Hen&) {}
};

} // namespace arena

namespace {

using namespace arena;

template <class L>
Strings Names(const L& list) {
    Strings names;
    for (const INamed& item : list) {
        names.push_back(item.Name());
    }
    return names;
}

// Catches only InvalidOperationError; an exception of another type leaves the function and fails
// the test. The fallback text makes a missing error fail the comparison too.
template <class F>
std::string ErrorOf(F action) {
    try {
        action();
    } catch (const core::InvalidOperationError& error) {
        return error.what();
    }
    return "no error";
}

class ContainerTest : public testing::Test {
protected:
    // Makes the journal available to every rifle that this container or one of its children
    // creates.
    ContainerTest() { project.BindInstance(journal); }

    // Must be declared before the container: members are destroyed in reverse order, and rifles
    // still write to the journal when the container destroys them.
    Journal journal;
    Container project;
};

TEST_F(ContainerTest, ReturnsObjectsOnlyForTheTypesTheyAreBoundTo) {
    project.Bind<Rifle<1>>();
    EXPECT_TRUE(journal.lines.empty()) << "objects are only created when they are needed";
    EXPECT_EQ(&project.Get<INamed>(), &project.Get<IWeapon>());
    // Without AndSelf, an object can be requested by its interfaces but not by its own class.
    EXPECT_EQ(project.Find<Rifle<1>>(), nullptr);
    EXPECT_THAT(journal.lines, ElementsAre("+rifle1"));

    project.Bind<Rifle<2>>().AndSelf();
    EXPECT_EQ(&project.Get<IWeapon>(), &project.Get<Rifle<2>>()) << "the latest binding wins";

    project.Bind<Rifle<3>>().OnlySelf();
    EXPECT_EQ(project.Get<Rifle<3>>().Name(), "rifle3");
    project.Bind<Knife>().As<INamed>();
    EXPECT_EQ(project.Get<INamed>().Name(), "knife");
    // Rifle 3 is bound only to its class and the knife only to INamed, so neither appears among
    // the weapons.
    EXPECT_THAT(Names(project.All<IWeapon>()), ElementsAre("rifle1", "rifle2"));
}

// The comma fold runs from left to right, so the classes are bound in the order in which they are
// written.
template <class... T>
void BindAll(Container& container) {
    (..., container.Bind<T>().AndSelf());
}

TEST_F(ContainerTest, KeepsTheOrderOfClassesBoundTogether) {
    BindAll<Rifle<1>, Knife, Rifle<2>>(project);
    EXPECT_THAT(Names(project.All<IWeapon>()), ElementsAre("rifle1", "knife", "rifle2"));
}

TEST_F(ContainerTest, InjectsDependenciesIntoConstructors) {
    project.Bind<Rifle<1>>();
    Container match(&project);
    match.Bind<Knife>();
    match.Bind<Rifle<2>>();
    match.Bind<Rack>().OnlySelf();

    Rack& rack = match.Get<Rack>();
    EXPECT_THAT(Names(rack.weapons), ElementsAre("rifle1", "knife", "rifle2"));
    EXPECT_THAT(Names(rack.own), ElementsAre("knife", "rifle2"));
    EXPECT_EQ(rack.armour, nullptr);
    // Consumers share the container's own list instead of getting copies.
    EXPECT_EQ(&rack.weapons, &match.All<IWeapon>());
    EXPECT_TRUE(project.All<IArmour>().IsEmpty());

    match.Bind<Soldier>().AndSelf();
    EXPECT_EQ(&match.Get<Soldier>().weapon, &match.Get<IWeapon>());
    EXPECT_EQ(&match.Get<Container>(), &match);
}

// C++ doesn't fix the order in which function arguments are evaluated, so the container has to
// ensure it. The classes are bound in the order 1, 2, 3 to tell it apart from the parameter order
// 3, 1, 2.
TEST_F(ContainerTest, CreatesDependenciesInParameterOrder) {
    struct Squad {
        Squad(Rifle<3>&, Rifle<1>&, Rifle<2>*) {}
    };
    project.Bind<Squad>();
    project.Bind<Rifle<1>>().OnlySelf();
    project.Bind<Rifle<2>>().OnlySelf();
    project.Bind<Rifle<3>>().OnlySelf();
    project.Get<Squad>();
    EXPECT_THAT(journal.lines, ElementsAre("+rifle3", "+rifle1", "+rifle2"));
}

TEST_F(ContainerTest, CreatesATransientObjectForEachConsumer) {
    project.Bind<Rifle<1>>().AndSelf().Transient();
    project.Bind<Owner>().Transient();
    const auto first = project.Create<Owner>();
    const auto second = project.Create<Owner>();
    EXPECT_NE(first->weapon, second->weapon);
    EXPECT_TRUE(project.All<IWeapon>().IsEmpty())
        << "lists don't own their items, so they can't contain transient objects";

    // The key selects the class at run time, and the type argument states the interface that it
    // must implement.
    EXPECT_EQ(project.Create<INamed>(core::KeyOf<Rifle<1>>())->Name(), "rifle1");
    EXPECT_THAT(ErrorOf([&] { project.Create<IArmour>(core::KeyOf<Rifle<1>>()); }),
                HasSubstr("arena.Rifle<1> does not implement arena.IArmour"));
    EXPECT_THAT(ErrorOf([&] { project.Get<IWeapon>(); }), HasSubstr("take it as std::unique_ptr"));
    project.Bind<Knife>().OnlySelf();
    // Create hands over ownership, which isn't possible for an object that the container shares.
    EXPECT_THAT(ErrorOf([&] { project.Create<INamed>(core::KeyOf<Knife>()); }), HasSubstr("is shared"));
}

TEST_F(ContainerTest, BindsInstancesAndFactories) {
    // This rifle belongs to the test. The container disposes of it but doesn't destroy it, so
    // "-rifle1" is missing from the journal below.
    Rifle<1> rifle(journal);
    Strings hooked;
    {
        Container match(&project);
        match.BindInstance(rifle);
        match.BindInstance(std::make_unique<Rifle<2>>(journal));
        match.BindFactory<IArmour>([](Container& c) { return std::make_unique<Soldier>(c.Get<IWeapon>()); });
        // The factory returns a reference to a knife that lives inside the lambda, so the
        // container doesn't take ownership of it.
        match.BindFactory<Knife>([knife = Knife()](Container&) mutable -> Knife& { return knife; })
            .OnConstructed([&](Knife& k) { hooked.push_back(k.Name()); });
        EXPECT_EQ(dynamic_cast<Soldier&>(match.Get<IArmour>()).weapon.Name(), "knife");
        EXPECT_THAT(Names(match.All<IWeapon>()), ElementsAre("rifle1", "rifle2", "knife"));
    }
    EXPECT_THAT(hooked, ElementsAre("knife"));

    // The hook throws on its first call, when hooked has one entry, and passes on the second, when
    // it has two. A failed hook must therefore not leave a finished knife behind: the next Get
    // tries again.
    project.Bind<Knife>().AndSelf().OnConstructed([&](Knife&) {
        if (hooked.size() < 2) {
            hooked.push_back("broken");
            throw core::InvalidOperationError("broken");
        }
    });
    EXPECT_THAT(ErrorOf([&] { project.Get<Knife>(); }), "broken");
    project.Get<Knife>();
    EXPECT_THAT(hooked, ElementsAre("knife", "broken"));
    EXPECT_THAT(journal.lines, ElementsAre("+rifle1", "+rifle2", "dispose rifle2", "dispose rifle1", "late rifle2",
                                           "late rifle1", "-rifle2"));
}

TEST_F(ContainerTest, PrefersBindingsForTheConsumer) {
    // The condition looks at the interfaces of the consumer. Soldier and Rack implement IArmour
    // and receive the knife, whereas Holder and direct requests don't.
    project.Bind<Knife>().For<IArmour>();
    project.Bind<Rifle<1>>();
    project.Bind<Soldier>().OnlySelf();
    project.Bind<Holder>();
    EXPECT_EQ(project.Get<Soldier>().weapon.Name(), "knife");
    EXPECT_EQ(project.Get<Holder>().weapon.Name(), "rifle1");
    project.Bind<Rack>().OnlySelf();
    EXPECT_THAT(Names(project.Get<Rack>().weapons), ElementsAre("knife", "rifle1"));
    EXPECT_THAT(Names(project.All<IWeapon>()), ElementsAre("rifle1"));
}

TEST_F(ContainerTest, DecoratedObjectsKeepTheirPositionInLists) {
    project.Bind<Knife>();
    project.Bind<Rifle<1>>();
    Container match(&project);
    // Decorates the latest weapon bound so far, rifle1, and only as an IWeapon in this container.
    // The parent, the INamed list and the later rifle2 keep the plain objects.
    match.Decorate<IWeapon, Engraved<'a'>>();
    match.Decorate<IWeapon, Engraved<'b'>>();
    match.Bind<Rifle<2>>();
    EXPECT_THAT(Names(match.All<IWeapon>()), ElementsAre("knife", "rifle1ab", "rifle2"));
    EXPECT_THAT(Names(project.All<IWeapon>()), ElementsAre("knife", "rifle1"));
    EXPECT_THAT(Names(match.All<INamed>()), ElementsAre("knife", "rifle1", "rifle2"));
    EXPECT_THAT(ErrorOf([] { Container().Decorate<IWeapon, Engraved<'c'>>(); }), HasSubstr("Nothing is bound"));
    // The weapons of this container have already been requested, so a new decorator would come
    // after the undecorated results were given out.
    EXPECT_THAT(ErrorOf([&] { match.Decorate<IWeapon, Engraved<'d'>>(); }), HasSubstr("Too late to decorate"));
}

TEST_F(ContainerTest, RebindsAndUnbindsClasses) {
    project.Bind<Rifle<1>>().Eager();
    project.Bind<Rifle<2>>();
    project.Bind<Rifle<3>>();
    // The binding was eager, but Build must no longer create its object: the journal has no line
    // for rifle1.
    project.Unbind<Rifle<1>>();
    // Replaces the bindings for INamed only, so rifles 2 and 3 remain available as weapons.
    project.Rebind<INamed, Knife>();
    project.Build();
    EXPECT_THAT(Names(project.All<IWeapon>()), ElementsAre("rifle2", "rifle3"));
    EXPECT_THAT(Names(project.All<INamed>()), ElementsAre("knife"));
    EXPECT_THAT(journal.lines, ElementsAre("+rifle2", "+rifle3"));
}

TEST_F(ContainerTest, UnbindingAnObjectInUseThrows) {
    project.Bind<Rifle<1>>();
    project.Bind<Soldier>().OnlySelf();
    project.Get<Soldier>();
    // Rebind has to remove the old binding first, so it fails for the same reason as Unbind: the
    // soldier holds a reference to the rifle.
    for (const auto& replace : std::initializer_list<std::function<void()>>{
             [&] { project.Unbind<Rifle<1>>(); }, [&] { project.Rebind<IWeapon, Knife>(); }}) {
        EXPECT_THAT(ErrorOf(replace),
                    HasSubstr("Too late to unbind arena.Rifle<1>: it was already handed to arena.Soldier"));
    }

    Container match(&project);
    match.Decorate<IWeapon, Engraved<'a'>>();
    EXPECT_EQ(match.Get<IWeapon>().Name(), "rifle1a") << "nothing in this container uses the object yet";
}

TEST_F(ContainerTest, BindingsForSubContainersTakePrecedenceInThem) {
    // In the parent, the later rifle2 wins. In a child, this binding wins although it was made
    // earlier.
    project.Bind<Rifle<1>>().InSubContainers();
    Container match(&project);
    project.Bind<Rifle<2>>();
    match.Build();
    EXPECT_EQ(match.Get<IWeapon>().Name(), "rifle1");
    EXPECT_EQ(project.Get<IWeapon>().Name(), "rifle2");
    EXPECT_THAT(Names(match.All<IWeapon>()), ElementsAre("rifle1", "rifle2"));
    match.Dispose();
    EXPECT_THAT(journal.lines, ElementsAre("+rifle1", "+rifle2")) << "the parent still owns the object";
}

TEST_F(ContainerTest, AddingToAListInUseThrows) {
    Container match(&project);
    match.Bind<Rack>().OnlySelf();
    match.Get<Rack>();
    // The list in Rack also covers the parent's weapons, so a late binding in either container
    // would change it.
    for (Container* late : {&match, &project}) {
        EXPECT_THAT(ErrorOf([&] { late->Bind<Knife>(); }),
                    testing::AllOf(HasSubstr("arena.Knife"), HasSubstr("arena.IWeapon"), HasSubstr("arena.Rack")));
    }
    // A class bound only to itself joins no interface list, so it may still be added.
    project.Bind<Knife>().OnlySelf();
    // Drops the rack together with its list, after which weapons can be bound again.
    match.UnbindAll();
    match.Bind<Knife>();
}

TEST_F(ContainerTest, ErrorsShowTheChainOfDependencies) {
    project.Bind<Soldier>();
    project.Bind<Camp>();
    EXPECT_THAT(ErrorOf([&] { project.Get<Camp>(); }),
                HasSubstr("under arena.IWeapon: arena.Camp -> arena.Soldier -> arena.IWeapon"));
    project.Bind<Knife>();
    project.Get<Camp>(); // the failure left no half-built objects behind

    project.Bind<Hen>();
    project.Bind<Egg>();
    EXPECT_THAT(ErrorOf([&] { project.Get<Hen>(); }), HasSubstr("arena.Hen -> arena.Egg -> arena.Hen"));

    int depth = 3;
    project.BindInstance(depth);
    // The first call left the shared depth at -1, so the next one never reaches zero and the
    // container has to stop the nesting.
    EXPECT_TRUE(project.Create<Panel>()->inner->inner->inner) << "an object may contain another one of its class";
    EXPECT_THAT(ErrorOf([&] { project.Create<Panel>(); }), HasSubstr("arena.Panel -> arena.Panel"));
}

TEST_F(ContainerTest, TearsDownInReverseOrderOfCreation) {
    struct Starter final : core::Implements<core::IContainerInitializable> {
        explicit Starter(Journal& journal) : journal(journal) { journal.Add("+starter"); }
        void InitializeContainer() override { journal.Add("start"); }
        Journal& journal;
    };
    {
        Container match(&project);
        match.Bind<Starter>();
        match.Bind<Rifle<1>>();
        match.Bind<Knife>();
        match.Bind<Rifle<2>>().Eager();
        match.Build();
        // A second Build must neither create objects nor start anything again.
        match.Build();
        EXPECT_THAT(journal.lines, ElementsAre("+rifle2", "+rifle1", "+starter", "start"));
        journal.lines.clear();

        // Although bound after Build, this rifle is still created before the teardown. It is then
        // the newest object and the first to go.
        match.Bind<Rifle<3>>().Eager();
        match.Dispose();
        // The repeated calls add no lines: each rifle is disposed of once, late-disposed once and
        // destroyed once. One phase ends for all rifles before the next begins.
        match.Dispose();
        match.LateDispose();
        match.UnbindAll();
        EXPECT_EQ(match.Find<IWeapon>(), nullptr);
    }
    EXPECT_THAT(journal.lines,
                ElementsAre("+rifle3", "dispose rifle3", "dispose rifle1", "dispose rifle2", "late rifle3",
                            "late rifle1", "late rifle2", "-rifle3", "-rifle1", "-rifle2"));

    journal.lines.clear();
    auto parent = std::make_unique<Container>(&project);
    Container child(parent.get());
    parent->Bind<Rifle<1>>();
    child.Bind<Rifle<2>>();
    child.All<IWeapon>();
    // The child's objects may refer to those of the parent, so the child goes through its whole
    // teardown before the parent starts its own.
    parent->UnbindAll();
    parent.reset();
    EXPECT_THAT(journal.lines, ElementsAre("+rifle1", "+rifle2", "dispose rifle2", "late rifle2", "-rifle2",
                                           "dispose rifle1", "late rifle1", "-rifle1"));
    // The parent no longer exists at this point, so the child must not search it.
    EXPECT_EQ(child.Find<IWeapon>(), nullptr);
}

TEST_F(ContainerTest, InjectsIntoExistingObjects) {
    // The parameters of Inject are resolved like those of a constructor. The initial values differ
    // from the expected ones, so the checks notice if the method isn't called.
    struct Scope {
        void Inject(IWeapon& weapon, IArmour* armour, const core::List<INamed>& all) {
            name = weapon.Name();
            hasArmour = armour;
            count = all.Count();
        }
        std::string name;
        bool hasArmour = true;
        size_t count = 0;
    } scope;
    project.Bind<Knife>();
    project.Inject(scope);
    EXPECT_EQ(scope.name, "knife");
    EXPECT_FALSE(scope.hasArmour);
    EXPECT_EQ(scope.count, 1u);
}

struct BarracksInstaller final : core::PlainInstaller {
    void InstallBindings() override { Container().Bind<Soldier>().AndSelf(); }
};
struct ArmyInstaller final : core::PlainInstaller {
    void InstallBindings() override {
        Container().Bind<Knife>();
        // The nested installer binds into the same container, so its soldier finds the knife bound
        // above.
        core::RawInstaller::Install<BarracksInstaller>(Container());
    }
};

TEST_F(ContainerTest, InstallersCanInstallOthers) {
    core::RawInstaller::Install<ArmyInstaller>(project);
    EXPECT_EQ(project.Get<Soldier>().weapon.Name(), "knife");
}

} // namespace
