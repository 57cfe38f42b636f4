namespace Pelmora.Presentation.Audio;

/// <summary>The game's music. Each track is a sound of the same name; Unknown asks for no change, None for silence.</summary>
[NamesMusic]
public enum MusicId
{
    Unknown,
    None,
    Music_General,
    Music_GameChill,
    Music_GameUpbeat,
    Music_GameBouncy,
    Music_Coloring,
    Music_Lab,
    Music_Arcade,
    Music_Habitat_Beach,
    Music_Habitat_Jungle,
    Music_Habitat_Cave,
    Music_World_Main_Street,
    Music_World_Clouds,
    Music_World_Cave,
    DanceOff_Music,
    Music_AdventCalendar,
    Music_StickerBook,
    Music_RainbowRush,
    Music_World_Space,
    Music_CosmicPizza,
    Music_World_Neighborhood,
}
