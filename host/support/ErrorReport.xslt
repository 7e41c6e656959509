<?xml version="1.0" encoding="utf-8"?>
<!-- Shows how two checksums differ. -->
<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform">
  <xsl:output method="html" encoding="utf-8"/>
  <xsl:template match="/report">
    <html>
      <head>
        <title>Checksum Comparison</title>
        <style>td, th { padding: 4px 12px; text-align: left; vertical-align: top }</style>
      </head>
      <body>
        <h1>The models differ</h1>
        <table>
          <tr><th>Where</th><th>What</th><th>First</th><th>Second</th></tr>
          <xsl:for-each select="difference">
            <tr>
              <td><xsl:value-of select="@where"/></td>
              <td><xsl:value-of select="@what"/></td>
              <td><xsl:value-of select="@first"/></td>
              <td><xsl:value-of select="@second"/></td>
            </tr>
          </xsl:for-each>
        </table>
      </body>
    </html>
  </xsl:template>
</xsl:stylesheet>
