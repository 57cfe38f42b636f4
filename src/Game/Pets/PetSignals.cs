/*
 * Adds the pet events to SignalType through an extension block; each property builds a new
 * SignalType<string> whenever it is read and stores none.
 */
namespace Pelmora.Pets;

/// <summary>What happens to a pet; each carries its id.</summary>
public static class PetSignals
{
    extension(SignalType)
    {
        public static SignalType<string> PetDeleted => new();
        public static SignalType<string> WorldPetSpawned => new();
        public static SignalType<string> WorldPetDespawned => new();
        public static SignalType<string> WorldPetTeleported => new();
        public static SignalType<string> PetEnteredPortal => new();
    }
}
