namespace Pelmora.Pets.Names;

public static class PetName_Extensions
{
    /// <summary>The name as its picture inside of a text. A pet that was never named has none.</summary>
    /// <param name="emptyStringIfNone">otherwise there is a picture for having no name, too</param>
    public static string AsRichText(this PetName name, Color color, bool emptyStringIfNone) =>
        name == PetName.NeverSet || name == PetName.PetName_None && emptyStringIfNone
            ? ""
            : $"<sprite name=\"{name}\" color=\"#{color.ToHex()}\">";
}

public static class PetNameUtility
{
    /// <summary>Any of the pictures.</summary>
    public static PetName GetRandomPetName() =>
        (PetName)App.Current.Get<Chance>().Range((int)PetName.PetName_Bacon, (int)PetName.PetName_Medal + 1);
}
