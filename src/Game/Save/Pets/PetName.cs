namespace Pelmora.Save.Pets;

/// <summary>What a pet is called: a picture, so that nobody has to read. Pet files hold the numbers.</summary>
public enum PetName
{
    NeverSet,

    /// <summary>The child wants no name for it.</summary>
    PetName_None,
    PetName_Bacon,
    PetName_Watermelon,
    PetName_Lightning,
    PetName_Bone,
    PetName_Sparkles,
    PetName_Boombox,
    PetName_Cheese,
    PetName_Pepper,
    PetName_Clover,
    PetName_Crayon,
    PetName_Splat,
    PetName_Crown,
    PetName_Cupcake,
    PetName_Donut,
    PetName_Heart,
    PetName_Hotdog,
    PetName_Star,
    PetName_IceCream,
    PetName_Music,
    PetName_Ketchup,
    PetName_Paw,
    PetName_Pickle,
    PetName_Sock,
    PetName_Pizza,
    PetName_Pretzel,
    PetName_Rose,
    PetName_Shield,
    PetName_Snowflake,
    PetName_Strawberry,
    PetName_Sun,
    PetName_Trophy,
    PetName_Flower,
    PetName_Tulip,
    PetName_Medal,
}
