/*
 * Runs the preferences and the credential store against the data folder of a headless game and
 * checks what reached the disk. A test sets values through Current, then makes a second store with
 * new, which shows what was stored rather than what Current still holds in memory. The HeadlessApp
 * comes first in every test, since the data folder belongs to it.
 */
using Pelmora.Engine.Files;

namespace Pelmora.Engine.Tests.Files;

public sealed class StoresTests
{
    [Test]
    public void PreferencesAreOnTheDiskAfterTheStepThatSetThem()
    {
        using var game = new HeadlessApp();
        var preferences = Preferences.Current;
        preferences.Set("Name", "Pim");
        preferences.Set("Gone", 1);
        game.Step();
        preferences.Set("Volume", 0.3f);
        preferences.Set("Eggs", -3);
        preferences.Delete("Gone");
        game.Step();
        // Writing may still be under way after the step; without this wait the second reader could
        // come too early.
        SafeFile.WaitForAll();

        // A second reader sees what a game would that starts after this one was killed.
        var next = new Preferences();
        // Name holds text, so asking for it with the whole number 7 gives back that 7 instead of
        // failing. Gone was set before the first step and must not outlast the second.
        Assert.That(
            (next.Get("Name"), next.Get("Volume", 1f), next.Get("Eggs", 0), next.Has("Gone"), next.Get("Name", 7)),
            Is.EqualTo(("Pim", 0.3f, -3, false, 7)));

        preferences.DeleteAll();
        preferences.Dispose();
        Assert.That(new Preferences().Has("Name"), Is.False);
    }

    [Test]
    public void PreferencesThatAnotherProgramHoldsAreLeftAlone()
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Preferences.json");
        File.WriteAllText(path, """{"Name":"Pim"}""");
        // FileShare.None shuts others out for as long as the block lasts. Current is first used
        // inside it, so loading fails there.
        using (File.Open(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Preferences.Current.Set("Name", "Tom");
            game.ExpectError("Preferences.json cannot be opened");
        }

        game.Step();
        // The file is free again by now, yet Pim must stay in it. Tom lives on in memory only.
        Preferences.Current.Dispose();
        game.ExpectError("is not written over");
        Assert.That((Preferences.Current.Get("Name"), new Preferences().Get("Name")), Is.EqualTo(("Tom", "Pim")));
    }

    [Test]
    public void SecretsComeBackButNeverStandInAFile()
    {
        using var game = new HeadlessApp();
        CredentialStore.Current.Set("TOKEN", "very-secret");
        CredentialStore.Current.Set("LOCAL_USER", "Pim");
        CredentialStore.Current.Delete("LOCAL_USER");
        var folder = Path.Combine(game.DataFolder, "Credentials");
        // 0x1FF sets all nine permission bits, so the later check of 0x3F, the six bits for group
        // and others, shows that a new store takes them away again.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(folder, (UnixFileMode)0x1FF);

        var next = new CredentialStore();
        Assert.Multiple(() =>
        {
            Assert.That((next.Find("TOKEN"), next.Find("LOCAL_USER")), Is.EqualTo(("very-secret", (string?)null)));
            foreach (var file in Directory.EnumerateFiles(game.DataFolder, "*", SearchOption.AllDirectories))
                Assert.That(File.ReadAllText(file), Does.Not.Contain("secret"));
            if (!OperatingSystem.IsWindows())
                Assert.That(File.GetUnixFileMode(folder) & (UnixFileMode)0x3F, Is.EqualTo(UnixFileMode.None));
        });
    }

    [Test]
    public void SecretsThatWereTamperedWithAreGoneAndNotFatal()
    {
        using var game = new HeadlessApp();
        CredentialStore.Current.Set("TOKEN", "very-secret");
        // Replaces the stored content with bytes the store did not write; the secret then reads as
        // missing, with an error and a warning to tell of it.
        foreach (var file in Directory.EnumerateFiles(Path.Combine(game.DataFolder, "Credentials"), "Secrets*",
            SearchOption.AllDirectories))
            File.WriteAllBytes(file, new byte[64]);

        Assert.That(new CredentialStore().Find("TOKEN"), Is.Null);
        game.ExpectError("Secrets is damaged");
        game.ExpectWarning("is damaged");
    }
}
