/*
 * Reads the game's assembly with Cecil and checks which of its types know which others. Each
 * outermost type gets a floor from the second part of its namespace, and AllKnownTo collects the
 * types in its bases, fields, signatures and method bodies, which OursIn reduces to outermost
 * types of the game. A reach is a fault if it goes to a higher floor, unless OpenToAll lets
 * everybody know that type, or if it joins two activities. Exceptions excuses single pairs, and
 * PlaceOf finds a file and line for the message. A second test holds the data files to the floor
 * of the services.
 */
using Mono.Cecil;
using Mono.Cecil.Cil;

namespace Pelmora.Tests.Floors;

/// <summary>An area calls its own floor and those below, and no activity knows another.</summary>
public sealed class FloorTests
{
    /// <summary>
    /// Services and Screens are indices into Floors, so both must move along when a row is put in
    /// or taken out below them.
    /// </summary>
    private const int Services = 1;
    private const int Screens = 4;

    /// <summary>
    /// Lowest floor first: the index of a row is the number of its floor, and a type may know its
    /// own number and smaller ones. Areas in one row may know each other, apart from the rule about
    /// activities.
    /// </summary>
    private static readonly string[][] Floors =
    [
        ["Frame"],
        ["Presentation", "Content", "Save", "Backend"],
        ["World", "Pets", "Drawing"],
        ["Navigation", "Guidance", "Progression", "Engagement"],
        ["Activities", "Coloring", "Creations", "GardenAr", "WorldProps", "Parents"],
        // These stand beside the floors and know everybody, as does what lies in no folder.
        ["Startup", ""],
    ];

    /// <summary>
    /// Matched by the simple names of both types, without their namespaces. An entry whose reach no
    /// longer occurs fails the test, so the list can't outlive its reasons.
    /// </summary>
    private static readonly (string Who, string Knows, string Why)[] Exceptions =
    [
        ("Game", "ISurfaceManager", "it only holds the canvas that is up, for the tools that look for it"),
        ("LocationManager", "ISurfaceManager", "it only passes on the canvas of the current location"),
        ("LocationManager", "ISurfaceManagerReference", "by this it asks the location for that canvas"),
        ("LoadingScreen_Ctrl", "GradientEffect", "the curtain wears the colours of the section by it"),
        ("Game", "TitleSplashLocation", "a reset at the title screen lets that screen start again where it is"),
        ("WorldStart", "TitleSplashLocation", "a class that has been back at the title begins in the same place again"),
        ("ItemLoaders", "PetTreat", "every treat made from an item's template has to know the item's id"),
        ("CraftingRecord", "Craftable", "the record is handed the craftable itself to keep"),
        ("CraftableSaveData", "Craftable", "it notes the parts and colours of that craftable"),
        ("UserGardeningContent", "GardeningPot", "a plant that stands in the locker is shown by the pot of the greenhouse"),
    ];

    /// <summary>
    /// Symbols are read along, because PlaceOf takes file and line from the sequence points.
    /// </summary>
    private static readonly ModuleDefinition Game =
        ModuleDefinition.ReadModule(typeof(Launch).Assembly.Location, new() { ReadSymbols = true });

    private static IEnumerable<TypeDefinition> Types => Game.Types.Where(IsOurs);

    [Test]
    public void NobodyReachesUpwardsOrIntoAnotherActivity()
    {
        var open = OpenToAll();
        // The && binds before the ||, so being open to all excuses only a reach upwards. One
        // activity that knows another is a fault on any floor, even if the other is open.
        var reaches = (
            from type in Types
            from known in AllKnownTo(type).SelectMany(OursIn).Distinct()
            where FloorOf(known) > FloorOf(type) && !open.Contains(known) || AreTwoActivities(type, known)
            select (Who: type.Name, Knows: known.Name, Types: (type, known))).ToArray();

        var faults = reaches.Where(reach => !Exceptions.Any(one => (one.Who, one.Knows) == (reach.Who, reach.Knows)))
            .Select(reach => $"{PlaceOf(reach.Types.type, reach.Types.known)}{reach.Who} knows {reach.Types.known.FullName}");
        Assert.That(faults, Is.Empty, () => string.Join('\n', faults));
        Assert.That(Exceptions.Where(one => !reaches.Any(reach => (one.Who, one.Knows) == (reach.Who, reach.Knows))),
            Is.Empty, "needed no longer");
    }

    [Test]
    public void FilesAreKnownAmongTheServices()
    {
        // Nested types are left out, as a floor is worked out from a namespace and Cecil keeps
        // none for them.
        var files = typeof(DataFile).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(DataFile)) && !type.IsNested);
        Assert.That(files.Where(type => FloorOf(Game.GetType(type.FullName)) != Services), Is.Empty);
    }

    private static bool IsOurs(TypeDefinition type) => type.Namespace.Split('.')[0] == nameof(Pelmora);

    /// <summary>
    /// "Pelmora.World.Maps" gives the area "World" and so floor 2; plain "Pelmora" has no second
    /// part and falls to the empty name in the last row. An unknown area throws, so a new top
    /// folder has to be given a floor before these tests can pass.
    /// </summary>
    private static int FloorOf(TypeDefinition type)
    {
        var area = type.Namespace.Split('.').ElementAtOrDefault(1) ?? "";
        var floor = Array.FindIndex(Floors, areas => areas.Contains(area));
        return floor >= 0 ? floor : throw new InvalidOperationException($"The area {area} stands on no floor.");
    }

    /// <summary>
    /// A type outside all activities gives null and never matches, so screens may use what their
    /// section shares.
    /// </summary>
    private static bool AreTwoActivities(TypeDefinition one, TypeDefinition other) =>
        ActivityOf(one) is { } first && ActivityOf(other) is { } second && first != second;

    /// <summary>
    /// What lies right in the folder of a section, such as "Activities/Lab", belongs to none of its activities.
    /// </summary>
    private static string? ActivityOf(TypeDefinition type) => type.Namespace.Split('.') switch
    {
        [_, "Activities", var section, var name, ..] => $"{section}/{name}",
        [_, "Coloring", ..] => "Coloring",
        _ => null,
    };

    /// <summary>
    /// The managers and the signals, with what they take and give from their floor and below. Screens are never among that.
    /// </summary>
    private static HashSet<TypeDefinition> OpenToAll()
    {
        // The second is only a short way to the records of the save manager.
        HashSet<TypeDefinition> open = [Game.GetType(typeof(Managers).FullName), Game.GetType(typeof(SaveUtil).FullName)];
        // Each manager or signal class starts with its own floor as the limit, so it is opened
        // itself wherever it stands. Managers and SaveUtil were put in directly, so what they
        // offer is not opened by them.
        foreach (var type in Types.Where(type => type.Name.EndsWith("Signals", StringComparison.Ordinal) || IsManager(type)))
            Open(type, FloorOf(type));
        return open;

        void Open(TypeDefinition type, int highestFloor)
        {
            // Add returns false for a type that is already open, which also ends the recursion
            // where two types offer each other.
            if (FloorOf(type) > highestFloor || !open.Add(type))
                return;
            // Passes on a limit of 3 at most, one below Screens. A manager on floor 2 opens what
            // it offers up to floor 2, and one on floor 4 still opens nothing above 3.
            foreach (var offered in Offered(type))
                Open(offered, Math.Min(FloorOf(type), Screens - 1));
        }

        // Asks reflection, since IsSubclassOf follows the whole chain of bases, while Cecil's
        // BaseType is only one step.
        static bool IsManager(TypeDefinition type) =>
            typeof(Launch).Assembly.GetType(type.FullName)!.IsSubclassOf(typeof(ManagerBase));

        // Properties come in through their public accessors, which are methods. Private members
        // open nothing, so a type used only inside a manager stays closed to the floors below it.
        static IEnumerable<TypeDefinition> Offered(TypeDefinition type) =>
            type.Methods.Where(method => method.IsPublic).SelectMany(SignatureOf)
                .Concat(type.Fields.Where(field => field.IsPublic).Select(field => field.FieldType))
                .Append(type.BaseType).SelectMany(OursIn);
    }

    /// <summary>
    /// Nested types are walked too, and what they know counts for the outermost type. The base type
    /// may be null, as for an interface, and OursIn then yields nothing.
    /// </summary>
    private static IEnumerable<TypeReference?> AllKnownTo(TypeDefinition type) =>
    [
        type.BaseType,
        .. type.Interfaces.Select(one => one.InterfaceType),
        .. type.Fields.Select(field => field.FieldType),
        .. type.Methods.SelectMany(SignatureOf),
        .. type.Methods.Where(method => method.HasBody).SelectMany(method => method.Body.Instructions).SelectMany(UsedBy),
        .. type.NestedTypes.SelectMany(AllKnownTo),
    ];

    /// <summary>File and line of the first use in a method; a field or a base class has none.</summary>
    private static string PlaceOf(TypeDefinition type, TypeDefinition known) => (
        from method in type.NestedTypes.Prepend(type).SelectMany(one => one.Methods)
        where method.HasBody
        from instruction in method.Body.Instructions
        where UsedBy(instruction).SelectMany(OursIn).Contains(known)
        let point = method.DebugInformation.SequencePoints
            .LastOrDefault(point => !point.IsHidden && point.Offset <= instruction.Offset)
        where point != null
        select $"{point.Document.Url}:{point.StartLine} ").FirstOrDefault("");

    /// <summary>
    /// The order of the arms matters: type references and generic method instances are member
    /// references as well, and the third arm would lose the type itself or the generic arguments. A
    /// call counts for the type that declares the method, so Managers.SoundManager.PlaySound(...)
    /// reaches both Managers and the type that declares PlaySound.
    /// </summary>
    private static IEnumerable<TypeReference> UsedBy(Instruction instruction) => instruction.Operand switch
    {
        TypeReference type => [type],
        GenericInstanceMethod method => [method.DeclaringType, .. method.GenericArguments],
        MemberReference member => [member.DeclaringType],
        _ => [],
    };

    private static IEnumerable<TypeReference> SignatureOf(MethodDefinition method) =>
        method.Parameters.Select(parameter => parameter.ParameterType).Append(method.ReturnType);

    /// <summary>The game's outermost types in a type such as "List of arrays of X.Y".</summary>
    private static IEnumerable<TypeDefinition> OursIn(TypeReference? type) => type switch
    {
        GenericInstanceType generic => generic.GenericArguments.Append(generic.ElementType).SelectMany(OursIn),
        TypeSpecification wrapped => OursIn(wrapped.ElementType),
        TypeDefinition { DeclaringType: { } outer } => OursIn(outer),
        TypeDefinition definition when IsOurs(definition) => [definition],
        _ => [],
    };
}
