/*
 * Finds texts written into the code as arguments for parameters marked with a NamesAttribute, and
 * asks each attribute whether the text names something. FaultsIn reads an assembly with Cecil,
 * takes the arguments of each wanted method from WrittenArguments and turns each fault into a line
 * with its place. One test runs it over the whole game, the other over Mistaken alone, to prove
 * that mistakes are found.
 */
using System.Reflection;
using Mono.Cecil;
using Pelmora.Engine.Content;

namespace Pelmora.Tests.Names;

/// <summary>A name that the code hands to a marked parameter means something, also in a line that no test comes to.</summary>
public sealed class NamesInCodeTests
{
    /// <summary>The code is ready for them.</summary>
    private static readonly string[] ToCome = [];

    [Test]
    public void EveryNameInTheCodeMeansSomething()
    {
        // Groups each fault under the name in ToCome that it ends with, or under the empty key if
        // there is none. Only the empty group has to be clear, while a name in ToCome without a
        // fault fails as outdated.
        var faults = FaultsIn(typeof(Launch).Assembly, _ => true)
            .ToLookup(fault => Array.Find(ToCome, name => fault.EndsWith($"'{name}'")) ?? "");
        Assert.That(faults[""], Is.Empty, () => string.Join('\n', faults[""]));
        Assert.That(ToCome.Where(name => !faults.Contains(name)), Is.Empty, "these are there now, and need no excuse");
    }

    [Test]
    public void APlantedMistakeIsToldWithFileAndLine()
    {
        var faults = FaultsIn(typeof(NamesInCodeTests).Assembly, method => method.Name == nameof(Mistaken));
        Assert.That(faults, Has.All.Match(@"NamesInCodeTests\.cs:\d+ "));
        Assert.That(
            faults.Select(fault => fault.Split(' ', 2)[1]),
            Is.EquivalentTo(
                ["no sound 'Pip'", "no sound 'Pup'", "no dialog 'Popop'", "no location 'Wrld'", "no text 'grown-up'"]));
    }

    /// <summary>
    /// Read as code by the test above, which never calls it. Both sides of a condition count, so
    /// "Pip" and "Pup" are each reported, while "General_Button_Press" and "World" are real names
    /// and must stay silent.
    /// </summary>
    private static void Mistaken(bool isLoud)
    {
        Managers.SoundManager.PlaySound(isLoud ? "Pip" : "Pup");
        Managers.SoundManager.PlaySound("General_Button_Press");
        Managers.DialogManager.ShowAsync<DialogController>("Popop", isLoud ? "Dialog" : "Standard", _ => Mistaken(false));
        Managers.LocationManager.GoTo(isLoud ? "Wrld" : "World",
            destinationDetails: Managers.LocalizationManager.GetText("grown-up"));
    }

    private static string[] FaultsIn(Assembly assembly, Func<MethodDefinition, bool> isWanted)
    {
        using var game = new HeadlessGame();
        game.Add<AssetBundleHelperManager>();
        game.Add<DataHub>();
        using var others = new DefaultAssemblyResolver();
        others.AddSearchDirectory(AppContext.BaseDirectory);
        using var code = ModuleDefinition.ReadModule(assembly.Location, new() { ReadSymbols = true, AssemblyResolver = others });
        // The array is filled before the method returns, while the game and the module are still
        // open; a lazy query would run after both were disposed.
        return
        [
            .. from method in code.GetTypes().SelectMany(type => type.Methods)
               where method.HasBody && isWanted(method)
               from argument in WrittenArguments.Of(method)
               where argument.Text.Length > 0
                   && argument.Called.DeclaringType.FullName.StartsWith(nameof(Pelmora), StringComparison.Ordinal)
               from kind in KindsOf(argument)
               let fault = kind.FaultOf(argument.Text, new(argument, argument))
               where fault != null
               select $"{argument.Place} {fault}",
        ];
    }

    /// <summary>
    /// Goes from Cecil's method to the loaded one by its metadata token, because only reflection
    /// yields live attributes whose FaultOf can be called. A method that can't be resolved has no
    /// kinds, and its arguments are passed over.
    /// </summary>
    private static IEnumerable<NamesAttribute> KindsOf(WrittenArgument argument) => argument.Called.Resolve() is { } called
        ? Assembly.Load(called.Module.Assembly.FullName).ManifestModule.ResolveMethod(called.MetadataToken.ToInt32())!
            .GetParameters()[argument.Parameter].GetCustomAttributes<NamesAttribute>()
        : [];
}
