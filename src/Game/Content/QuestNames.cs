namespace Pelmora.Content;

/// <summary>One of the friends that come with the game.</summary>
public sealed class NamesCompanionAttribute : NamesAttribute
{
    public static readonly IReadOnlyList<string> Companions =
        ["CompanionPrism", "CompanionHuey", "CompanionTibbit", "CompanionComet"];

    public override string? FaultOf(string name, NameUse use) => Companions.Contains(name) ? null : $"no companion '{name}'";
}

/// <summary>
/// A place where quests hide something: the id of a QuestWorldPosition in a template such as "CaveHidingPlaces".
/// </summary>
public sealed class NamesHidingPlaceAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) => Assets.Current.NamesOf<Template>()
        .Where(template => template.EndsWith("HidingPlaces", StringComparison.Ordinal))
        .Any(template => Assets.Current.Find<Template>(template)!.Writes("QuestWorldPosition", "ID", name))
            ? null
            : $"no hiding place '{name}'";
}
