/*
 * Holds the texts that name animation states, as constants, so that a misspelt name fails to
 * compile instead of travelling on as an unknown state. PetTickleInteraction picks among five of
 * them when a pet is tapped, and CompanionPetAnimation turns a companion's id into one of three
 * others. The value is what GoToState receives, so it has to change together with the state it
 * names.
 */
namespace Pelmora.Pets;

/// <summary>
/// What pets and other characters can be told to do, for <see cref="World.Characters.CharacterAnimatorController.GoToState"/>.
/// </summary>
public static class AnimNames
{
    public const string GENERIC_Idle = "Idle";
    public const string GENERIC_Moving = "Moving";
    public const string PET_Happy = "Happy";
    /// <summary>
    /// PetDrag writes "PickedUp" and "Idle" out as its own defaults. A new value here or for
    /// GENERIC_Idle has to be repeated there, or a drag goes on asking for the old state.
    /// </summary>
    public const string PET_PickedUp = "PickedUp";
    public const string PET_React = "React";
    public const string PET_DanceReact1 = "DanceReact1";
    public const string PET_DanceReact2 = "DanceReact2";
    public const string PET_LookUp = "LookUp";
    public const string PET_Investigate = "Investigate";
    public const string PET_Sleep = "Sleep";
    public const string PET_WakeUp = "WakeUp";
    public const string PET_HappySpin = "HappySpin";
    public const string PET_PickMe = "PickMe";
    public const string PET_Chomp = "Chomp";
    public const string PET_Chew = "Chew";
    public const string PET_EatReactEnjoy = "EatReactEnjoy";
    public const string PET_EatReactDisgust = "EatReactDisgust";
    public const string PET_EatReactMeh = "EatReactMeh";
    public const string PET_Anticipation = "Anticipation";
    public const string PET_GroomCelebrate = "GroomCelebrate";
    public const string PET_GroomScrub = "GroomScrub";
    public const string PET_GroomRinse = "GroomRinse";
    public const string PET_GroomShake = "GroomShake";
    public const string PET_GroomDry = "GroomDry";
    public const string PET_CannonFly = "CannonFly";
    public const string PET_Slide = "Slide";
    public const string PET_SlideEnd = "SlideEnd";
    public const string PET_Trampoline = "Trampoline";
    public const string PET_Dig = "Dig";
    public const string PET_MerryGoRound1 = "MerryGoRound1";
    public const string PET_MerryGoRound2 = "MerryGoRound2";
    public const string PET_MerryGoRound3 = "MerryGoRound3";
    public const string PET_SleepOnBack = "SleepOnBack";
    /// <summary>
    /// The underscore is in the value too, unlike in most names here.
    /// </summary>
    public const string PET_WaveHelloTwoHands = "WaveHello_TwoHands";
    public const string PET_FloatOnBack = "FloatOnBack";
    public const string PET_SillyFace = "SillyFace";
    public const string PET_WaveHello = "WaveHello";
    /// <summary>
    /// CompanionPetAnimation asks for this one when the id is "CompanionHuey".
    /// </summary>
    public const string PET_Huey = "Huey";
    public const string PET_Prism = "Prism";
    public const string PET_Tibbit = "Tibbit";
    public const string Crayon_Wave = "CrayonWave";
}
