namespace Pelmora.Pets.Bodies;

/// <summary>Where things can hang on a pet: its bones of these names in <see cref="PetBase"/>.</summary>
public enum PetSocket
{
    NONE,
    PELVIS,
    CHEST,
    NECK,
    HAT,
    GLASSES,
    FRONT_LEFT_FOOT,
    FRONT_RIGHT_FOOT,
    BACK_LEFT_FOOT,
    BACK_RIGHT_FOOT,
    FRONT_LEFT_ELBOW,
    FRONT_RIGHT_ELBOW,
    BACK_LEFT_KNEE,
    BACK_RIGHT_KNEE,
    FRONT_LEFT_SHOULDER,
    FRONT_RIGHT_SHOULDER,
    BACK_LEFT_HIP,
    BACK_RIGHT_HIP,
    TOP_HEAD_RIGHT,
    TOP_HEAD_LEFT,
}

/// <summary>The materials of a pet that can be changed for it alone.</summary>
public enum PetMaterialType
{
    NONE,
    HEAD,
    FACE,
    BODY,
    TAIL,
    HEADTOP,
}
