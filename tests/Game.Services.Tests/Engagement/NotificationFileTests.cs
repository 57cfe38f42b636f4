/*
 * Pins down the byte format in which pending notifications are kept between runs, and what the
 * reader does with damaged files. One test compares a written file byte for byte with hex text;
 * the other feeds hex text to the reader and counts the logged errors. The hex is put together
 * from the constants below and turned into bytes by Bytes.
 */
namespace Pelmora.Tests.Engagement;

public sealed class NotificationFileTests
{
    // Id 258, data "d", title "é", body "b", no subtitle, channel "c", badge 3, nine o'clock on 1 March 2030.
    private const string Head = "01 02010000 0164 02C3A9 0162 00 0163 01 03000000";
    private const string Whole = Head + Nine;
    /// <summary>
    /// A mark for the eight bytes of the delivery time. A constant cannot hold computed ticks, so
    /// Bytes puts them in.
    /// </summary>
    private const string Nine = " TICKS ";
    private const string Record = "Exception deserializing notification: ";
    private const string Loading = "Exception loading notifications: ";

    private static readonly DateTime Time = new(2030, 3, 1, 9, 0, 0);

    [Test]
    public void TheBytesStayAsTheyAre()
    {
        using var app = new HeadlessApp();
        var path = Path.Combine(app.DataFolder, "notifications.bin");
        var (store, platform) = (new DefaultSerializer(path), new AndroidNotificationsPlatform());
        // A missing file gives null, whereas an empty list gives a file of five bytes: the version
        // and a count of zero.
        Assert.That(store.Deserialize(platform), Is.Null);
        store.Serialize([]);
        Assert.That(File.ReadAllBytes(path), Is.EqualTo(Bytes("01 00000000")));

        var full = new AndroidGameNotification { Id = 258, Data = "d", Title = "é", Body = "b", Subtitle = "s", Group = "c",
            BadgeNumber = 3, DeliveryTime = Time };
        // The subtitle "s" is not kept, which is why Whole has a zero in its place. In the second
        // record the missing id, the five texts and the missing badge take one zero byte each.
        store.Serialize([new(full), new(new AndroidGameNotification { BadgeNumber = null, DeliveryTime = Time })]);

        Assert.That(File.ReadAllBytes(path), Is.EqualTo(Bytes($"01 02000000 {Whole} 00 0000000000 00 {Nine}")));
        var read = store.Deserialize(platform)![0];
        Assert.That((read.Id, read.Data, read.Title, read.Body, read.Group, read.BadgeNumber, read.DeliveryTime),
            Is.EqualTo((258, "d", "é", "b", "c", 3, Time)));
    }

    /// <summary>
    /// A record that fails is logged and reading goes on with the next, so two impossible times
    /// cost two lines and the third record is still read. At the end of the data it stops: a count
    /// of 2147483647 with one record costs one line. A bad head costs one line and gives an empty
    /// list.
    /// </summary>
    [TestCase("00 01000000 00 0174 0162 00 00 00" + Nine, "t", "", 0, TestName = "The first version had no data")]
    [TestCase("07 01000000" + Whole, "é", "", 0, TestName = "A later version is read like ours")]
    [TestCase("01 01", "", Loading, 1, TestName = "Too short for its head")]
    [TestCase("01 FFFFFFFF", "", Loading, 1, TestName = "A count below zero")]
    [TestCase("01 03000000" + Whole + "01 0201", "é", Record, 2, TestName = "Cut in the second of three")]
    [TestCase("01 FFFFFF7F" + Whole, "é", Record, 1, TestName = "A huge count")]
    [TestCase("01 02000000 00 FFFFFFFF07 64", "", Record, 2, TestName = "A huge text")]
    [TestCase("01 03000000" + Head + "FFFFFFFFFFFFFFFF" + Head + "FFFFFFFFFFFFFFFF" + Whole, "é", Record, 2,
        TestName = "Times that are none")]
    public void WhatCanBeReadIsReadAndTheRestIsLogged(string hex, string titles, string error, int times)
    {
        using var app = new HeadlessApp();
        var path = Path.Combine(app.DataFolder, "notifications.bin");
        File.WriteAllBytes(path, Bytes(hex));

        var read = new DefaultSerializer(path).Deserialize(new AndroidNotificationsPlatform())!;

        Assert.That(string.Concat(read.Select(notification => notification.Title)), Is.EqualTo(titles));
        Assert.That(app.TakeComplaints(), Has.Count.EqualTo(times).And.All.Contains(error));
    }

    private static byte[] Bytes(string hex) =>
        Convert.FromHexString(hex.Replace("TICKS", Convert.ToHexString(BitConverter.GetBytes(Time.Ticks))).Replace(" ", ""));
}
