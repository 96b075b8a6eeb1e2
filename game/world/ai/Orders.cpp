// Orders: how leaders of the computer's sides give them, and how followers know of them.
#include "game/bodies/characters/Role.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Tasks.h"
#include "game/world/rounds/Round.h"

namespace brakken {

namespace {

// Gives an order to the role's own team. The kind comes from the data for the plain task, or from
// the constructor when Fixed builds it.
class Command : public ImmediateAction {
public:
    explicit Command(CommandKind command = CommandKind::None) : m_eCommand(command) {}
    static void Describe(Fields& f) { f("Command", &Command::m_eCommand); }
    bool Act() override {
        Round::Instance()->OrderMen(m_eCommand, m_pRole->m_eTeam);
        // True whatever became of the order: the task does not tell whether anybody was there to
        // take it.
        return true;
    }

private:
    CommandKind m_eCommand;
};

// Names the kind of men who are called, apart from the order itself, which Command gives. Like
// Command it reaches only the team of the role that runs it.
class CommandTaker : public ImmediateAction {
public:
    explicit CommandTaker(SpecialCharacterKind taker = SpecialCharacterKind::None) : m_eSpecialCharacter(taker) {}
    static void Describe(Fields& f) { f("SpecialCharacter", &CommandTaker::m_eSpecialCharacter); }
    bool Act() override {
        Round::Instance()->CallMen(m_eSpecialCharacter, m_pRole->m_eTeam);
        return true;
    }

private:
    SpecialCharacterKind m_eSpecialCharacter;
};

// Any of these orders holds.
class IsCommand : public BaseConditional {
public:
    explicit IsCommand(int commands = 0) : m_iCommands(commands) {}
    static void Describe(Fields& f) { f("Commands", &IsCommand::m_pCommands); }
    // Folds the listed kinds into one mask, which only works if each kind has a bit of its own:
    // kinds of 4 and 8 would give 12. The bits are added to what the constructor set, so an empty
    // list changes nothing and waking twice does no harm.
    void Wake() override {
        BaseConditional::Wake();
        for (const CommandKind command : m_pCommands) m_iCommands |= static_cast<int>(command);
    }
    // The whole mask is handed over as one CommandKind, though a mix of several kinds need not be
    // a named value of that type.
    EStatus Update() override { return Answer(m_pRole->IsCommand(static_cast<CommandKind>(m_iCommands))); }

private:
    std::vector<CommandKind> m_pCommands;
    int m_iCommands;
};

// A task whose argument is part of its name.
template <class Base, auto Argument>
class Fixed : public Base {
public:
    Fixed() : Base(Argument) {}
    // Hides the Describe of Base, so the data cannot replace the argument that the name promises.
    static void Describe(Fields&) {}
};

// The name is only the ending: "Assault" registers "CommandAssault". It is a std::string so that
// it can be joined to the literal.
template <CommandKind Kind>
void RegisterOrder(const std::string& name) {
    RegisterTask<Fixed<Command, Kind>>("Command" + name);
}
template <CommandKind... Kinds>
void RegisterIsOrder(const std::string& name) {
    // The fold starts from 0 and joins the kinds while compiling, so IsCommand gets a plain int
    // and its list from the data stays empty.
    RegisterTask<Fixed<IsCommand, (0 | ... | static_cast<int>(Kinds))>>("IsCommand" + name);
}

}  // namespace

void RegisterOrderTasks() {
    // Does nothing of its own choosing: the kind is None until the data sets the field.
    RegisterTask<Command>("Command");
    RegisterOrder<CommandKind::Assault>("Assault");
    RegisterOrder<CommandKind::Gather>("Gather");
    RegisterOrder<CommandKind::Stand>("Stand");
    RegisterOrder<CommandKind::StopAssault>("StopAssault");
    RegisterOrder<CommandKind::Square>("Square");
    RegisterOrder<CommandKind::Line>("Line");
    RegisterOrder<CommandKind::VFormation>("VFormation");

    RegisterTask<CommandTaker>("CommandTaker");
    RegisterTask<Fixed<CommandTaker, SpecialCharacterKind::Infantry>>("CommandTakerInfantry");
    RegisterTask<Fixed<CommandTaker, SpecialCharacterKind::Archer>>("CommandTakerArcher");
    RegisterTask<Fixed<CommandTaker, SpecialCharacterKind::Cavalry>>("CommandTakerCavalry");

    // FollowMe, Cure, CutTree and MineOre have a test below but no fixed order above; the plain
    // Command can still give them through its field.
    RegisterTask<IsCommand>("IsCommand");
    RegisterIsOrder<CommandKind::Assault>("Assault");
    RegisterIsOrder<CommandKind::FollowMe>("FollowMe");
    RegisterIsOrder<CommandKind::Stand>("Stand");
    RegisterIsOrder<CommandKind::Gather>("Gather");
    RegisterIsOrder<CommandKind::StopAssault>("StopAssault");
    RegisterIsOrder<CommandKind::Cure>("Cure");
    RegisterIsOrder<CommandKind::CutTree>("CutTree");
    RegisterIsOrder<CommandKind::MineOre>("MineOre");
    // Holds for either kind of work, so a tree needs one test where it would otherwise need two.
    RegisterIsOrder<CommandKind::CutTree, CommandKind::MineOre>("CutTreeOrMineOre");
    RegisterIsOrder<CommandKind::Square>("Square");
    RegisterIsOrder<CommandKind::Line>("Line");
    RegisterIsOrder<CommandKind::VFormation>("VFormation");
}

}  // namespace brakken
