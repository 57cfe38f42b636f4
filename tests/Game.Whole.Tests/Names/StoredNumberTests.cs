/*
 * Pins the number of one member in each listed enumeration, so that a value put in or taken out
 * before it shows up as a failed case.
 */
namespace Pelmora.Tests.Names;

/// <summary>
/// If a tool slipped in ahead of PizzaSauce and moved it to 23, its case would fail, while one
/// added behind it passes. Where Count is pinned, a new value that raises Count needs a new number
/// in its row.
/// </summary>
public sealed class StoredNumberTests
{
    /// <summary>With the last value of each enumeration whose numbers are stored, as it was when this was written.</summary>
    [TestCase(AccessoryType.TOPHEAD, 7)]
    [TestCase(ActivityLauncherType.Count, 47)]
    [TestCase(ColoringPageFeature.ByNumber, 3)]
    [TestCase(ColoringType.SpellAndSpray, 7)]
    [TestCase(GardeningFertilizerType.Swirl, 8)]
    [TestCase(GardeningSeedType.Coral, 11)]
    [TestCase(InvType.Video, 27)]
    [TestCase(MediaType.ARCapture, 2)]
    [TestCase(ParamType.TRIGGER, 3)]
    [TestCase(PermissionType.LOCALNOTIFICATION, 3)]
    [TestCase(PetActivityType.Count, 41)]
    [TestCase(PetName.PetName_Medal, 35)]
    [TestCase(PetPartType.TAIL, 6)]
    [TestCase(QuestType.WorldObjectInteraction, 4)]
    [TestCase(ToolType.PizzaSauce, 22)]
    [TestCase(UnlockType.Event, 5)]
    public void ANumberKeepsItsMeaning(Enum value, int number) => Assert.That(Convert.ToInt32(value), Is.EqualTo(number),
        $"{value.GetType().Name} has a new value that is not at its end, or has lost one. Saves or data files hold the numbers.");
}
